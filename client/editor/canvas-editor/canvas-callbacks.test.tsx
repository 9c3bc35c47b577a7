/*
 * Checks how the page's shared canvas functions question the service and what they make of its
 * answers: history references, previews and suggested continuations. Each test sets up a fake
 * service whose answers are keyed by method and path, calls the function, and then looks at the
 * result or at the requests the service recorded. An answer can be replaced in the middle of a
 * test, which is how a route is made to fail after it has succeeded.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { canvasCallbacks } from "./canvas-callbacks";
import { fetchCanvasHistoryReferences } from "./history-references";
import { createServerSuggestionFetcher } from "./server-suggestions";

// The query cache belongs to the whole app, so an answer kept from one test could otherwise be
// served in the next.
beforeEach(() => {
  appQueryClient.clear();
});

const METADATA = "GET /canvas/memo_1/history/metadata";
const VERSION = { id: "a", version: 3, modified_at: "2026-11-02T10:00:00.000Z" };

test("versions are asked for once each, and those that can't be read are null", async () => {
  const service = fakeService({ [METADATA]: { data: [VERSION] } });
  // The ids go in as b, a, b and are sent as a, b: the repeated one is dropped and the order is
  // sorted. The service knows only a, so b is there with null rather than absent.
  const references = await fetchCanvasHistoryReferences("memo_1", ["b", "a", "b"]);
  expect([...references]).toEqual([
    ["a", VERSION],
    ["b", null],
  ]);
  expect(service.requests.map(({ url }) => new URL(url).searchParams.getAll("history_id"))).toEqual([
    ["a", "b"],
  ]);

  service.answers[METADATA] = () => refuse(500);
  // A refused request gives null for its ids instead of rejecting. The empty list after it asks
  // nothing, which is why the count stays at two: one request for a and b, one for c.
  expect([...(await fetchCanvasHistoryReferences("memo_1", ["c"]))]).toEqual([["c", null]]);
  expect((await fetchCanvasHistoryReferences("memo_1", [])).size).toBe(0);
  expect(service.requests).toHaveLength(2);
});

test("a preview begins with the text, not with what stands above it for machines", async () => {
  // Forty paragraphs of 27 or 28 characters make nearly 1,200 with the blank lines between them,
  // so an excerpt of at most 600 has to be cut, and the pattern below wants that cut at the end of
  // a sentence.
  const text = Array.from({ length: 40 }, (_, index) => `Paragraph ${index} of a long text.`).join("\n\n");
  const content = `---\nname: x\n---\n\n${text}`;
  fakeService({ "GET /canvas/memo_1": { data: { id: "memo_1", title: "Plan", content } } });
  const preview = await canvasCallbacks.fetchCanvasPreview?.("memo_1");
  expect(preview?.title).toBe("Plan");
  expect(preview?.excerpt).toMatch(/^Paragraph 0 .*text\.$/s);
  expect(preview?.excerpt.length).toBeLessThanOrEqual(600);
});

test("a preview shows what others have written since the last one", async () => {
  const excerpt = async () => (await canvasCallbacks.fetchCanvasPreview?.("memo_2"))?.excerpt;
  fakeService({ "GET /canvas/memo_2": { data: { id: "memo_2", content: "Few" } } });
  expect(await excerpt()).toBe("Few");
  fakeService({ "GET /canvas/memo_2": { data: { id: "memo_2", content: "Few more" } } });
  // Five seconds on, the first answer is older than the preview's stale time, so the second call
  // asks the service again instead of reading "Few" from the cache.
  vi.setSystemTime(Date.now() + 5000);
  expect(await excerpt()).toBe("Few more");
  vi.useRealTimers();
});

test("a long document is continued by what stands around the caret", async () => {
  const service = fakeService({ "POST /canvas/memo_1/autocomplete": { data: { text: "!" } } });
  // Each side is over 300,000 characters long, with the words that matter next to the caret. The
  // patterns below pass only if the far ends are cut: the start of what comes before, the end of
  // what comes after.
  const before_cursor = `${"a".repeat(300_000)}We all`;
  const after_cursor = `agree${"z".repeat(300_000)}`;
  await createServerSuggestionFetcher("memo_1")({ before_cursor, after_cursor }, new AbortController());
  const sent = await service.requests[0]?.clone().json();
  expect(sent.before_cursor).toMatch(/^a+We all$/);
  expect(sent.after_cursor).toMatch(/^agreez+$/);
  expect(JSON.stringify(sent).length).toBeLessThan(200_000);
});

test("a suggestion that nobody waits for any more leaves no trace in the log", async () => {
  const logged = [vi.spyOn(appBridge.logger, "warn"), vi.spyOn(appBridge.logger, "error")];
  const fetchSuggestion = createServerSuggestionFetcher("memo_1");
  const request = { before_cursor: "We all", after_cursor: "" };
  const given = new AbortController();
  const service = fakeService({
    "POST /canvas/memo_1/autocomplete": ({ signal }: Request) => {
      // Makes the fake route fail as a cancelled request does once the caller's signal is aborted.
      signal.throwIfAborted();
      return Response.json({ data: { text: " and so on" } });
    },
  });
  expect(await fetchSuggestion(request, given)).toEqual({ text: " and so on" });

  given.abort();
  expect(await fetchSuggestion(request, given)).toBeNull();
  // Has to stand before the refusal below, which does write to the log.
  for (const log of logged) expect(log).not.toHaveBeenCalled();

  service.answers["POST /canvas/memo_1/autocomplete"] = () => refuse(500);
  expect(await fetchSuggestion(request, new AbortController())).toBeNull();
  expect(logged[0]).toHaveBeenCalledWith("[Suggestion][server] error", expect.anything());
});
