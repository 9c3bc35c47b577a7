/*
 * Runs one announcer over an inbox that grows and a clock that the test sets, and compares
 * everything shown at the end, so that a missing, repeated or misordered notification fails.
 */
import { expect, test, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { InboxAnnouncer } from "./inbox-announcer";

test("only what came since the start or a change of account is shown, and once", async () => {
  const entry = (created_at: string, message: string, link: string | null = null) => ({
    created_at,
    message,
    link,
  });
  const inbox = [entry("2026-12-31T09:00:00Z", "Old")];
  const show = vi.fn();
  let now = "2026-12-31T10:00:00Z";
  const announcer = new InboxAnnouncer({
    client: { GET: vi.fn(async () => ({ data: { data: [...inbox] } })) as never },
    notifications: { show },
    now: () => Date.parse(now),
    log: recordingLog(),
  });
  await announcer.announce();
  // In UTC this is 11:30, after the start at 10:00 and before the next entry's 12:00, so it is
  // shown first although the inbox lists the newest first.
  inbox.unshift(entry("2026-12-31T12:30:00+01:00", "Named in a chat", "/m/memo_1?chatId=chat_1"));
  inbox.unshift(entry("2026-12-31T12:00:00Z", "Elsewhere", "https://elsewhere.example"));
  await announcer.announce();
  await announcer.announce();
  now = "2026-12-31T14:00:00Z";
  // Moves the mark to 14:00, so the entry of 13:00 counts as old.
  announcer.beginAnew();
  inbox.unshift(entry("2026-12-31T13:00:00Z", "Waited for its reader"));
  await announcer.announce();
  expect(show.mock.calls).toEqual([
    [{ title: "Korvel", body: "Named in a chat", route: "/m/memo_1?chatId=chat_1", chatId: "chat_1" }],
    [{ title: "Korvel", body: "Elsewhere" }],
  ]);
});
