/*
 * Checks that stop requests are read correctly from given texts, and that a written request reads
 * back the same.
 */
import { expect, test } from "vitest";
import { isSentBy, parseStopRecordingMessage, writeStopRecordingMessage } from "./stop-recording-message";

const stop = { canvasId: "memo_1", userName: "Ben Okafor", isTakeover: false };

// Parts are split at colons and only the fourth is checked for an addition, so "Ben: Okafor"
// yields "Ben" and the rest is ignored. The memo_10 case shows that ids are compared whole, not by
// prefix.
test.each([
  ["a stop", "stop-recording:memo_1:Ben Okafor", stop],
  ["a takeover", "stop-recording:memo_1:Ben Okafor:takeover", { ...stop, isTakeover: true }],
  ["a stop without notes", "stop-recording:memo_1:Ben Okafor:notes", { ...stop, needsNotes: true }],
  ["a name with a colon", "stop-recording:memo_1:Ben: Okafor", { ...stop, userName: "Ben" }],
  ["another canvas's", "stop-recording:memo_10:Ben Okafor", null],
  ["something else", "start-recording:memo_1:Ben Okafor", null],
])("%s is read as what it asks", (_, text, request) => {
  expect(parseStopRecordingMessage(text, "memo_1")).toEqual(request);
});

test.each([false, true])(
  "this machine knows its own request (takeover: %s), others read it",
  (isTakeover) => {
    const request = { ...stop, isTakeover };
    const text = writeStopRecordingMessage(request, "machine_1");
    // Without a takeover, machine_1 is the fourth part; it matches no addition, so the request
    // reads as a plain stop.
    expect(parseStopRecordingMessage(text, "memo_1")).toEqual(request);
    expect([isSentBy("machine_1", text), isSentBy("machine_2", text), isSentBy(null, text)]).toEqual([
      true,
      false,
      false,
    ]);
    expect(writeStopRecordingMessage(request, null)).toBe(
      `stop-recording:memo_1:Ben Okafor${isTakeover ? ":takeover" : ""}`,
    );
  },
);
