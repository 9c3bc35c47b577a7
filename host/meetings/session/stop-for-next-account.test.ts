/*
 * Checks that stopForNextAccount asks for notes and stays pending until the page reports this very
 * recording as finished.
 */
import { expect, test } from "vitest";
import { encodeMessage } from "@/shared/bridge/wire";
import { recordingOf } from "@/shared/meetings/testing";
import { stopForNextAccount } from "./stop-for-next-account";
import { openManager } from "./testing";

test("who records while signing in to another account gets notes before that one takes over", async () => {
  const { manager, bridge, platform, told } = openManager();
  const [window] = platform.windows.all();
  window?.page.load(platform.windows.pageAddress("index.html"));
  await manager.startTranscription({ recordingData: recordingOf("a") });
  let hasEnded = false;
  const end = stopForNextAccount(manager, bridge, platform.clock).then(() => {
    hasEnded = true;
  });
  // The stop is announced while the function still waits, so the test polls instead of awaiting
  // it.
  await expect.poll(() => told("transcription-stopped")).toMatchObject([{ shouldTriggerAgent: true }]);
  const finish = (recordingId: string) =>
    window?.page.say(
      encodeMessage({ kind: "message", channel: "recording-finished", payload: { recordingId } }),
    );
  // Another recording's id must not end the wait. The 1000 ms stay below the limit of 5000, which
  // would end it without an answer.
  finish("another");
  await platform.clock.advance(1000);
  expect(hasEnded).toBe(false);
  finish("a");
  await end;
});
