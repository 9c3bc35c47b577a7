/*
 * Checks that changes to a canvas reach the cached lists and pins, and which of these are marked
 * to be read again. Each test starts from a fresh QueryClient filled with two lists and some pins,
 * calls a sync function and looks into the cache. One test mounts an observer; in the others
 * nobody reads an invalidated query again, so its mark stays and can be checked.
 */
import { QueryClient, QueryObserver } from "@tanstack/react-query";
import { beforeEach, expect, test, vi } from "vitest";
import type { Canvas } from "@/api/types";
import { patchPromptBlueprintInCanvasLists } from "./canvas-lists";
import { syncCanvasCaches, syncManyCanvases } from "./sync-canvas-caches";

const canvas = (id: string, changes: Partial<Canvas> = {}): Canvas => ({
  id,
  title: id,
  type: "out",
  folder_id: null,
  action_items: [],
  ...changes,
});
const plan = canvas("plan");
/**
 * Both list keys begin with the method and path by which the sync code finds lists. PAGED holds
 * pages and RECENT a plain answer, so both shapes are covered.
 */
const PAGED = ["get", "/canvas/", { params: { query: { size: 50 } }, paged: true }];
const RECENT = ["get", "/canvas/", { params: { query: { fields: ["attached_agent_state"] } } }];
const PINS = ["get", "/users/me/pinned-items", {}];

let client: QueryClient;
beforeEach(() => {
  client = new QueryClient();
  const page = (data: Canvas[]) => ({ data, page_info: { has_next_page: false } });
  client.setQueryData(PAGED, { pages: [page([plan]), page([canvas("notes")])], pageParams: [null, "1"] });
  client.setQueryData(RECENT, page([plan]));
  // Both pins point at plan, the second without its contents: a change must leave that string
  // alone, while a deletion drops both.
  const pin = (id: string, item: unknown) => ({ id, item_type: "canvas", item_id: "plan", item });
  client.setQueryData(PINS, { data: [pin("1", plan), pin("2", "inaccessible")] });
});

/**
 * Reads paged and plain lists alike, by treating a plain answer as its one page.
 */
const titles = (key: unknown[]) => {
  const answer = client.getQueryData<{ pages?: { data: Canvas[] }[]; data: Canvas[] }>(key);
  return (answer?.pages ?? [answer]).flatMap((list) => list?.data.map(({ title }) => title));
};
const pins = () =>
  client.getQueryData<{ data: { item: Canvas | string }[] }>(PINS)?.data.map(({ item }) => item);
const isOld = (key: unknown[]) => client.getQueryState(key)?.isInvalidated;

test("a new title shows in every list, and nothing is read again", () => {
  syncCanvasCaches(client, plan, { ...plan, title: "Launch", type: "detailed" });
  expect([titles(PAGED), titles(RECENT)]).toEqual([["Launch", "notes"], ["Launch"]]);
  expect(pins()).toMatchObject([{ title: "Launch" }, "inaccessible"]);
  expect([isOld(PAGED), isOld(RECENT)]).toEqual([false, false]);
});

test("a canvas that is gone leaves all pages and pins without a request", () => {
  syncManyCanvases(client, [{ before: plan, after: undefined }]);
  expect([titles(PAGED), titles(RECENT), pins()]).toEqual([["notes"], [], []]);
  expect(isOld(PAGED)).toBe(false);
});

test("a list that goes on after a canvas that is gone is read again", () => {
  const part = { data: [canvas("notes"), plan], page_info: { has_next_page: true, end_cursor: "plan" } };
  client.setQueryData(PAGED, { pages: [part], pageParams: [null] });
  // notes isn't the last canvas, so the next page still begins after plan. Removing plan then
  // takes away the end of a list that goes on.
  syncCanvasCaches(client, canvas("notes"), undefined);
  expect(isOld(PAGED)).toBe(false);
  syncCanvasCaches(client, plan, undefined);
  expect(isOld(PAGED)).toBe(true);
});

test("a list that was asked for before a deletion doesn't bring the canvas back", async () => {
  let asked = 0;
  const observer = new QueryObserver(client, {
    queryKey: RECENT,
    // The first answer still has plan, as if read before the deletion. The sync must drop that
    // answer and ask again, which makes two calls.
    queryFn: async () => {
      const data = asked++ === 0 ? [plan] : [];
      return { data };
    },
  });
  const stop = observer.subscribe(() => {});
  syncCanvasCaches(client, plan, undefined);
  await vi.waitFor(() => expect(client.isFetching()).toBe(0));
  expect([asked, titles(RECENT)]).toEqual([2, []]);
  stop();
});

// Folder and audience can decide which lists a canvas belongs to, so the first two make both lists
// old. Action items make the pins old and those lists that ask for attached_agent_state, hence
// RECENT without PAGED.
test.each<[string, Partial<Canvas>, unknown[][]]>([
  ["another folder", { folder_id: "folder_1", folder: { id: "folder_1", name: "Product" } }, [PAGED, RECENT]],
  ["another audience", { share_audience: "organization" }, [PAGED, RECENT]],
  ["a proposed change", { action_items: [{ id: "1", action: { type: "issue_create" } }] }, [RECENT, PINS]],
])("%s has the lists read again that it can change", (_, change, expected) => {
  syncCanvasCaches(client, plan, { ...plan, ...change });
  expect([PAGED, RECENT, PINS].filter(isOld)).toEqual(expected);
});

test("an automation that is turned off leaves the list of those that run, and no other", () => {
  const enabled = ["get", "/canvas/", { params: { query: { blueprint_enabled: true } } }];
  const digest = canvas("digest", {
    prompt_blueprint: { id: "b", enabled: true } as Canvas["prompt_blueprint"],
  });
  // RECENT's key doesn't ask for blueprint_enabled, so digest stays there and gets the new state.
  for (const key of [enabled, RECENT]) client.setQueryData(key, { data: [digest] });
  patchPromptBlueprintInCanvasLists(client, "digest", { enabled: false });
  expect(titles(enabled)).toEqual([]);
  expect(client.getQueryData(RECENT)).toMatchObject({ data: [{ prompt_blueprint: { enabled: false } }] });
});
