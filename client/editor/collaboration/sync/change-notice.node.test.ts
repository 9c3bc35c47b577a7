/*
 * Checks which cached queries a change notice marks as stale. Each case fills a new QueryClient
 * with one entry per name, sends a notice through parseChangeNotice and followChangeNotice as JSON
 * text, and compares the invalidated names. Nothing observes the queries, so they are marked but
 * not fetched again, and the mark stays to be read.
 */
import { QueryClient } from "@tanstack/react-query";
import { expect, test, vi } from "vitest";
import { followChangeNotice, parseChangeNotice } from "./change-notice";

// An empty client is enough, as the queries here bring their own queryFn and send no request.
vi.mock("@/client/core/api/api-client", () => ({ apiClient: {} }));

const CANVAS = "memo_1";
const canvas = { params: { path: { canvas_id: CANVAS } } };
/**
 * The keys have to match those that followChangeNotice builds, or an entry would never go stale.
 * The entries "lists", "pins" and "other" are in no expected result: they show that a notice
 * doesn't reach too far.
 */
const QUERIES = {
  canvas: ["get", "/canvas/{canvas_id}", canvas],
  items: ["get", "/canvas/{canvas_id}/action_items", canvas],
  chats: ["get", "/chats", { params: { query: { canvas_id: CANVAS } } }],
  transcript: ["get", "/canvas/{canvas_id}/recording/transcript_items", canvas],
  tagged: ["get", "/repos", {}],
  lists: ["get", "/canvas/", { params: { query: { view: "recently_viewed" } } }],
  pins: ["get", "/users/me/pinned-items", {}],
  other: ["get", "/canvas/{canvas_id}", { params: { path: { canvas_id: "memo_2" } } }],
} as const;

/**
 * The same user and session as the window passed to followChangeNotice below. For such a notice
 * action items still go stale, because they are handled before the check for own changes, while
 * the canvas and chats don't.
 */
const mine = { origin_user_id: "user_me", origin_session_id: "window_1" };

test.each([
  ["another person's change", { properties_changed: ["permissions"] }, ["canvas"]],
  ["another name, of which lists hear by themselves", { properties_changed: ["title"] }, ["canvas"]],
  [
    "a change of everything around the text",
    { properties_changed: ["action_items", "chats", "transcript_items"] },
    ["canvas", "items", "chats", "transcript"],
  ],
  ["this window's own change", { ...mine, properties_changed: ["action_items", "chats"] }, ["items"]],
  [
    "a change in another window of the same person",
    { ...mine, origin_session_id: "window_2", properties_changed: ["action_items", "chats"] },
    ["canvas", "items", "chats"],
  ],
  ["marked lists only", { ...mine, refresh_keys: ["repos"] }, ["tagged"]],
  ["a change of another canvas", { canvas_id: "memo_2", properties_changed: ["title"] }, []],
])("%s lets the window read again what it shows of it", async (_, sent, expected) => {
  const queryClient = new QueryClient();
  for (const [name, queryKey] of Object.entries(QUERIES)) {
    // Refresh keys find a query by its meta and not by its query key, so only "tagged" can answer
    // to "repos".
    const meta = { refreshKeys: name === "tagged" ? ["repos"] : [] };
    await queryClient.prefetchQuery({ queryKey, queryFn: () => name, meta });
  }
  // The case is spread last so that it can replace canvas_id; with "memo_2" the parser returns
  // undefined and nothing is followed.
  const text = JSON.stringify({ type: "korvel:canvas-change", canvas_id: CANVAS, ...sent });
  const notice = parseChangeNotice(text, CANVAS);
  if (notice) followChangeNotice(queryClient, CANVAS, notice, { userId: "user_me", sessionId: "window_1" });
  // Names come out in the order of QUERIES, which the expected lists must follow.
  const stale = Object.entries(QUERIES)
    .filter(([, queryKey]) => queryClient.getQueryState(queryKey)?.isInvalidated)
    .map(([name]) => name);
  expect(stale).toEqual(expected);
  queryClient.clear();
});

// Three ways to be no notice: text that isn't JSON, JSON that isn't an object, and an object of
// another type.
test.each(["stop-recording:memo_1:Ana", "null", '{"type":"korvel:interim-transcript"}'])(
  "%s is no notice of a change",
  (text) => {
    expect(parseChangeNotice(text, CANVAS)).toBeUndefined();
  },
);
