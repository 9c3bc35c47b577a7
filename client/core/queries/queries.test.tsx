/*
 * Checks how the helpers for chats, canvases and people read and change a real QueryClient. Tests
 * seed entries under keys from the option functions, call a helper and read the cache back, so
 * they also depend on how those keys are built. The client is replaced before each test, which
 * keeps entries from leaking into the next; requests for people are answered by a stubbed fetch.
 */
import { QueryClient, QueryClientProvider, type QueryKey } from "@tanstack/react-query";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { Chat, PromptBlueprint } from "@/api/types";
import { apiInfiniteQueryOptions, apiQueryOptions } from "@/client/core/api/queries";
import {
  canvasQueryOptions,
  canvasTextQueryOptions,
  syncCachedBlueprint,
  updateCachedCanvas,
} from "./canvases";
import { removeCachedChat, setCachedChatMode, updateCachedChat, upsertCachedChat } from "./chat-cache";
import { chatListQueryOptions, chatQueryOptions, defaultChatQueryOptions } from "./chats";
import { fetchUsersByIds, userByIdKey, usersSearchQueryOptions, useUsersByIds } from "./users";

const NO_MORE = { end_cursor: null, has_next_page: false };
const CANVAS = "memo_1";

let cache: QueryClient;

beforeEach(() => {
  // Without retries a failing query reports its error at once instead of holding up the test.
  cache = new QueryClient({ defaultOptions: { queries: { retry: false } } });
});

afterEach(() => {
  // Gives back the real fetch after serveUsers has replaced it.
  vi.restoreAllMocks();
});

function chat(id: string, changes: Partial<Chat> = {}): Chat {
  return { id, is_shared: false, ...changes };
}

/**
 * Seeds a list and returns a reader instead of the ids: it looks into the cache when called, so it
 * shows the state after a change. A missing entry reads as an empty list.
 */
function cacheList(queryKey: QueryKey, ...chats: Chat[]): () => string[] {
  cache.setQueryData(queryKey, { data: chats, page_info: NO_MORE });
  return () => (cache.getQueryData<{ data: Chat[] }>(queryKey)?.data ?? []).map(({ id }) => id);
}

const open = chatListQueryOptions(CANVAS, false).queryKey;
const archived = chatListQueryOptions(CANVAS, true).queryKey;
const all = chatListQueryOptions(CANVAS).queryKey;
const threads = apiQueryOptions("get", "/chats", {
  params: { query: { canvas_id: CANVAS, purpose: "comment_thread" } },
}).queryKey;

test("an archived chat moves from the open list to the archived one", () => {
  const lists = [open, archived, all, threads].map((key) => cacheList(key, chat("1")));
  // Overwrites the archived list seeded one line above, so chat 1 isn't in it before the update.
  // The reader made earlier still works, as it goes by key.
  cacheList(archived, chat("2"));
  updateCachedChat(cache, {
    chatId: "1",
    canvasId: CANVAS,
    updater: (current) => ({ ...current, archived_at: "2025-03-20T12:00:00Z" }),
  });
  // In the order of the keys: the open list drops chat 1, the archived one appends it after 2, the
  // unfiltered one keeps it, and the threads stay as they were.
  expect(lists.map((ids) => ids())).toEqual([[], ["2", "1"], ["1"], ["1"]]);
});

test("a change reaches the chat's own entry and the canvas's default chat, and adds it to no list", () => {
  // Chat 1 would fit this list but isn't in it, which shows that a mere change doesn't insert.
  const ids = cacheList(open, chat("2"));
  const { queryKey } = defaultChatQueryOptions(CANVAS);
  cache.setQueryData(queryKey, { data: chat("1", { title: "Plan" }) });
  setCachedChatMode(cache, { chatId: "1", canvasId: CANVAS, chatMode: "read_only" });
  expect(cache.getQueryData(queryKey)?.data).toMatchObject({ title: "Plan", mode: "read_only" });
  // The chat had no entry of its own, and the update must not create one.
  expect(cache.getQueryData(chatQueryOptions("1").queryKey)).toBeUndefined();
  expect(ids()).toEqual(["2"]);
});

test("a removed chat leaves its lists, but not those of comment threads", () => {
  const lists = [open, all, threads].map((key) => cacheList(key, chat("1"), chat("2")));
  cache.setQueryData(defaultChatQueryOptions(CANVAS).queryKey, { data: chat("1") });
  cache.setQueryData(chatQueryOptions("1").queryKey, { data: chat("1") });
  removeCachedChat(cache, { chatId: "1", canvasId: CANVAS });
  expect(lists.map((ids) => ids())).toEqual([["2"], ["2"], ["1", "2"]]);
  // The default chat's entry stays with null, meaning that the canvas is known to have none,
  // whereas the chat's own entry disappears entirely.
  expect(cache.getQueryData(defaultChatQueryOptions(CANVAS).queryKey)).toEqual({ data: null });
  expect(cache.getQueryData(chatQueryOptions("1").queryKey)).toBeUndefined();
});

test("a new chat comes first where it belongs", () => {
  const lists = [open, archived, all].map((key) => cacheList(key, chat("1")));
  upsertCachedChat(cache, { chat: chat("2"), canvasId: CANVAS });
  // Chat 2 has no archived_at, so it fits the filter false and the missing filter, but not true.
  expect(lists.map((ids) => ids())).toEqual([["2", "1"], ["1"], ["2", "1"]]);
});

test("an automation's definition is current in its own entry and in plain and paged lists", () => {
  const canvas = { id: CANVAS, title: "Digest" };
  const list = { data: [{ id: "memo_2" }, canvas], page_info: NO_MORE };
  const plain = apiQueryOptions("get", "/canvas/").queryKey;
  const paged = apiInfiniteQueryOptions("get", "/canvas/").queryKey;
  cache.setQueryData(canvasQueryOptions(CANVAS).queryKey, { data: canvas });
  cache.setQueryData(plain, list);
  // An infinite query keeps its answers under pages, so the same list is stored one level deeper
  // than in the plain entry.
  cache.setQueryData<object>(paged as QueryKey, { pages: [list], pageParams: [null] });
  const blueprint = { id: "1", canvas_id: CANVAS } as PromptBlueprint;
  syncCachedBlueprint(cache, CANVAS, blueprint);

  const current = { ...canvas, prompt_blueprint: blueprint };
  // The neighbour memo_2 must come through unchanged.
  const currentList = { ...list, data: [{ id: "memo_2" }, current] };
  expect(cache.getQueryData(canvasQueryOptions(CANVAS).queryKey)).toEqual({ data: current });
  expect(cache.getQueryData(plain)).toEqual(currentList);
  expect(cache.getQueryData(paged as QueryKey)).toEqual({ pages: [currentList], pageParams: [null] });
});

test("a canvas that is read again, renamed or forgotten takes its text along", () => {
  const { queryKey } = canvasQueryOptions(CANVAS);
  const text = canvasTextQueryOptions(CANVAS).queryKey;
  cache.setQueryData(text, { data: { id: CANVAS, content: "Few" } });
  updateCachedCanvas(cache, CANVAS, (canvas) => ({ ...canvas, title: "Costs" }));
  // The title is added while the content survives, because the updater spreads the record it is
  // given.
  expect(cache.getQueryData(text)).toEqual({ data: { id: CANVAS, title: "Costs", content: "Few" } });
  // The entry is marked before the promise settles, so the next line can check it without waiting.
  // Keys match by prefix, which is how the text follows its canvas here and in the removal below.
  void cache.invalidateQueries({ queryKey });
  expect(cache.getQueryState(text)?.isInvalidated).toBe(true);
  cache.removeQueries({ queryKey });
  expect(cache.getQueryData(text)).toBeUndefined();
});

test("blank text searches for nobody in particular, and without filters for everyone", () => {
  // JSON.stringify leaves out undefined values, so a parameter that isn't sent is absent from the
  // text compared.
  const queryOf = (...args: Parameters<typeof usersSearchQueryOptions>) =>
    JSON.stringify(usersSearchQueryOptions(...args).queryKey[2]);
  expect(queryOf("  ")).toBe('{"params":{"query":{"size":20,"type":"user","status":"active"}}}');
  expect(queryOf(" ana ", { type: null, status: "" })).toBe('{"params":{"query":{"size":20,"query":"ana"}}}');
});

/** A service that knows everyone but "nobody", and the batches it was asked for. */
function serveUsers(): string[][] {
  // The array is returned while still empty and fills as requests arrive.
  const batches: string[][] = [];
  vi.spyOn(globalThis, "fetch").mockImplementation(async (request) => {
    const { user_ids: ids } = (await (request as Request).json()) as { user_ids: string[] };
    batches.push(ids);
    // An unknown id is left out of the answer rather than causing an error.
    return Response.json({
      data: ids.filter((id) => id !== "nobody").map((id) => ({ id, full_name: `User ${id}` })),
    });
  });
  return batches;
}

test("people are asked for in hundreds, and once", async () => {
  const batches = serveUsers();
  const ids = Array.from({ length: 250 }, (_, index) => `${index}`);
  // Each id is passed twice: 500 entries shrink to 250 distinct ones, hence batches of 100, 100
  // and 50.
  const users = await fetchUsersByIds(cache, [...ids, ...ids]);
  expect(batches.map((batch) => batch.length)).toEqual([100, 100, 50]);
  expect(users.size).toBe(250);
  await fetchUsersByIds(cache, ids);
  // Still three, since the second call finds everybody in the cache.
  expect(batches).toHaveLength(3);
});

function Names() {
  // Unsorted and with a repeated id, to show that the hook sorts and removes duplicates.
  const { usersById, isLoading } = useUsersByIds(["2", "nobody", "1", "2"]);
  return <p>{isLoading ? "Loading" : [...usersById.values()].map((user) => user.full_name).join(", ")}</p>;
}

test("a view names the people it knows, also when one of them is gone", async () => {
  const batches = serveUsers();
  // Null is what a view of one person keeps for an unknown id; it must not end up among the people
  // named.
  cache.setQueryData(userByIdKey("nobody"), null);
  const screen = await render(
    <QueryClientProvider client={cache}>
      <Names />
    </QueryClientProvider>,
  );
  await expect.element(screen.getByText("User 1, User 2")).toBeVisible();
  // One request covers all three ids: the cached null doesn't count as a known person, so "nobody"
  // is asked for again.
  expect(batches).toEqual([["1", "2", "nobody"]]);
});
