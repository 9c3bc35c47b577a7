/*
 * Checks against a test service that paging backwards through a chat with very long messages
 * returns each entry once and in order, while no page grows too long.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { chatLog } from "../records/chat-log";
import type { StreamEvent } from "../streams/event-stream";
import { startTestService, type TestService } from "../testing";
import { sendHistory } from "./history";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("a chat full of pasted logs comes in pages that a window can take, with nothing left out", () => {
  const ids = Array.from({ length: 12 }, (_, index) => `message_log_${index}`);
  for (const id of ids) {
    // Each text has 500,000 characters, and more as JSON, where a line break takes two. One entry
    // thus fills a page, far below the limit of 100 entries.
    chatLog(service.store).put({
      ...{ id, chat_id: "chat_logs", created_at: "2027-01-02T10:00:00.000Z", kind: "message", role: "user" },
      ...{ user_id: "user_ben", invoked_by_user_id: null, queued_message_id: null },
      ...{ reactions: {}, reactions_version: 0 },
      content: [{ type: "text", text: "line\n".repeat(100_000) }],
    });
  }
  const page = (before?: string) => {
    const sent: StreamEvent[] = [];
    const stream = { send: (event: StreamEvent) => void sent.push(event), close: () => {} };
    sendHistory(service, "chat_logs", stream, { before })();
    // The closing event is taken off first, so that only entries are left to count.
    const end = sent.pop()?.data as { cursor: string | null } | undefined;
    return { ids: sent.map(({ id }) => id), cursor: end?.cursor };
  };
  const pages: ReturnType<typeof page>[] = [];
  // Older pages go in front, so the first one holds the cursor for the next call.
  do pages.unshift(page(pages[0]?.cursor ?? undefined));
  while (pages[0]?.cursor);
  expect(pages.flatMap((each) => each.ids)).toEqual(ids);
  expect(Math.max(...pages.map((each) => each.ids.length))).toBeLessThan(6);
});
