/*
 * Plays a canvas's transcript through its pure state changes, with no host, service or network.
 * Small builders make the host's messages and the service's items at a given second of one
 * recording, the changes are applied in a chosen order, and the checks mostly read the joined text
 * that people would see. Words for another machine are really written to text and read back.
 * Moments are passed in as plain numbers, so silence needs no waiting.
 */
import { expect, test } from "vitest";
import type { TranscriptItem } from "@/api/types";
import type { LiveTranscript, RecordingData, TranscriptSegment } from "@/shared/bridge/payloads/meetings";
import { readInterimBroadcast, writeInterimBroadcast } from "./shared-transcript";
import {
  EMPTY_TRANSCRIPT,
  joinTranscript,
  type TranscriptState,
  withBroadcast,
  withoutInterim,
  withoutRecording,
  withoutSilentSessions,
  withoutStored,
  withSpoken,
  withStored,
} from "./transcript-state";

/**
 * Its session key in these tests is recordingId, startTime and epoch, so
 * "recording_1:2027-01-01T09:00:00.000Z:1" unless a test sets another epoch.
 */
const recording = { recordingId: "recording_1", canvasId: "memo_1", startTime: "2027-01-01T09:00:00.000Z" };
const at = (second: number) => new Date(Date.parse(recording.startTime) + second * 1000).toISOString();
/**
 * Each line lasts half a second, so lines at different whole seconds never overlap.
 */
const times = (second: number) => ({ start_time: at(second), end_time: at(second + 0.5) });

const say = (text: string, second: number, isInterim = false) =>
  ({ text, speaker: 0, source: "microphone", ...times(second), isInterim }) as TranscriptSegment;
/**
 * A message holds the full list of its channel's changing words, so a later one for the same
 * channel replaces them.
 */
const hear = (transcripts: TranscriptSegment[], { channel = 0, sessionEpoch = 1 } = {}): LiveTranscript => ({
  source: "microphone",
  channel,
  sessionEpoch,
  transcripts,
  ongoingRecording: recording as RecordingData,
});
/**
 * Has no channel: a stored item is matched to a pending line by source, speaker, times and text.
 */
const store = (text: string, second: number, id = `item_${text}`): TranscriptItem => ({
  id,
  recording_id: recording.recordingId,
  source: "microphone",
  speaker: 0,
  text,
  ...times(second),
});

const spoken = (state: TranscriptState, ...messages: LiveTranscript[]) =>
  messages.reduce((known, message) => withSpoken(known, message, 0), state);
const texts = (state: TranscriptState) => joinTranscript(state).map(({ text }) => text);
/** What another machine tells of its state. */
const broadcast = ({ live }: TranscriptState) => {
  // The round trip through JSON turns the map of channels into an object and back, as between two
  // machines.
  const message = readInterimBroadcast(writeInterimBroadcast(live));
  if (!message) throw new Error("The broadcast can't be read");
  return message;
};

test("a line goes from changing words to final ones to the stored item, and stands there once", () => {
  const changing = spoken(EMPTY_TRANSCRIPT, hear([say("Hel", 1, true)]), hear([say("Hello", 1, true)]));
  expect(texts(changing)).toEqual(["Hello"]);
  // Both segments share channel, source, speaker and times, so the final one pushes out "Hel" from
  // the same message.
  const final = spoken(changing, hear([say("Hello.", 1), say("Hel", 1, true)]));
  expect(joinTranscript(final).map(({ id }) => id)).toEqual([
    `flushed-transcript-microphone-0-0-${at(1)}-${at(1.5)}`,
  ]);
  // The service may cut a time.
  const stored = withStored(final, [{ ...store("Hello.", 1), start_time: "2027-01-01T09:00:01.04Z" }]);
  // 1.04 s and 1.00 s fall into the same step of 100 ms, so the content keys match and the pending
  // line gives way.
  expect(texts(stored)).toEqual(["Hello."]);
  expect(stored.live.pendingFinalTranscripts).toEqual([]);
});

test("two lines that say the same need two stored ones, whichever way each arrives", () => {
  // The channel is part of the segment key, so both lines stay pending although their content keys
  // are equal.
  const final = spoken(EMPTY_TRANSCRIPT, hear([say("Yes", 1)]), hear([say("Yes", 1)], { channel: 1 }));
  const first = store("Yes", 1, "item_1");
  // The second delivery finds item_1 already stored and counts as no arrival. It must not use up
  // the other pending "Yes".
  const once = withStored(withStored(final, [first]), [first]);
  expect(texts(once)).toEqual(["Yes", "Yes"]);
  expect(texts(withStored(once, [store("Yes", 1, "item_2")]))).toEqual(["Yes", "Yes"]);
});

test("words of one channel leave those of another, those of a new session replace all", () => {
  const both = spoken(
    EMPTY_TRANSCRIPT,
    hear([say("one", 1, true)]),
    hear([say("two", 2, true)], { channel: 1 }),
  );
  expect(texts(both)).toEqual(["one", "two"]);
  // An empty message clears channel 0 only. Epoch 2 makes another session key, which starts again
  // from nothing.
  expect(texts(spoken(both, hear([])))).toEqual(["two"]);
  expect(texts(spoken(both, hear([say("new", 3, true)], { sessionEpoch: 2 })))).toEqual(["new"]);
});

test("lines stand in the order in which they were said, wherever they come from", () => {
  // One line is pending, one is still changing, and the stored ones arrive out of order.
  const state = withStored(spoken(EMPTY_TRANSCRIPT, hear([say("third", 3), say("fifth", 5, true)])), [
    store("fourth", 4),
    store("first", 1),
  ]);
  expect(texts(withStored(state, [store("second", 2)]))).toEqual([
    "first",
    "second",
    "third",
    "fourth",
    "fifth",
  ]);
  expect(texts(withoutStored(state, new Set(["item_first"])))).toEqual(["third", "fourth", "fifth"]);
});

test("a stop takes the words of its own recording, and only those", () => {
  const state = spoken(EMPTY_TRANSCRIPT, hear([say("done", 1), say("goi", 2, true)]));
  // The same recordingId with another start time is another recording, so nothing is taken away.
  expect(texts(withoutRecording(state, { ...recording, startTime: at(9) } as RecordingData))).toHaveLength(2);
  expect(texts(withoutRecording(state, recording as RecordingData))).toEqual([]);
  expect(texts(withoutInterim(state))).toEqual(["done"]);
});

test("a colleague reads what another machine records, until it falls silent or stops", () => {
  const machine = spoken(EMPTY_TRANSCRIPT, hear([say("done", 1), say("goi", 2, true)]));
  const colleague = withBroadcast(EMPTY_TRANSCRIPT, broadcast(machine), 1000);
  expect(texts(colleague)).toEqual(["done", "goi"]);
  // Heard at 1000, the session is 5000 ms old here, which is still allowed, and the very same
  // state comes back. At 6001 it is dropped, and "goi" with it.
  expect(withoutSilentSessions(colleague, 6000)).toBe(colleague);
  // Final words stay until the service has them.
  expect(texts(withoutSilentSessions(colleague, 6001))).toEqual(["done"]);
  // A stop carries the recording's key without an epoch and has no words. It ends each session
  // whose key begins with that key and a colon.
  const stopped = {
    ...broadcast(EMPTY_TRANSCRIPT),
    recordingSessionKey: `recording_1:${recording.startTime}`,
  };
  // "done" was copied into the colleague's own pending lines when the broadcast came, so the end
  // of the session leaves it there.
  expect(texts(withBroadcast(colleague, stopped, 2000))).toEqual(["done"]);
  // The machine hears itself as well.
  expect(withBroadcast(machine, broadcast(machine), 0)).toBe(machine);
});

test("a colleague's view can tell what two sources hear at the same moment", () => {
  const line = say("aloud", 1, true);
  // The source is set twice: the channel's key takes it from the message, the item's own field
  // from the segment.
  const system: LiveTranscript = { ...hear([{ ...line, source: "system" }]), source: "system" };
  const machine = spoken(EMPTY_TRANSCRIPT, hear([line]), system);
  const items = joinTranscript(withBroadcast(EMPTY_TRANSCRIPT, broadcast(machine), 0));
  // Remote ids are built anew from source, channel and times. Without the source these two would
  // be equal.
  expect(new Set(items.map(({ id }) => id)).size).toBe(2);
});

test("a line that a colleague has from the service already doesn't come back from the machine", () => {
  const machine = spoken(EMPTY_TRANSCRIPT, hear([say("done", 1)]));
  const colleague = withStored(EMPTY_TRANSCRIPT, [store("done", 1)]);
  // Text and content key equal those of the stored line, so the final words aren't adopted as
  // pending.
  expect(texts(withBroadcast(colleague, broadcast(machine), 0))).toEqual(["done"]);
});

test("a colleague reads a line once while the other machine still has it for unfinished", () => {
  const machine = spoken(EMPTY_TRANSCRIPT, hear([say("don", 1, true), say("next", 3, true)]));
  const colleague = withBroadcast(EMPTY_TRANSCRIPT, broadcast(machine), 0);
  // Texts aren't compared here. "don" starts at 1 s, inside the stored line from 1 to 1.5 s, and
  // is hidden; "next" starts at 3 s, after its end, and stays.
  expect(texts(withStored(colleague, [store("done", 1)]))).toEqual(["done", "next"]);
});

/**
 * A live item needs a numeric channel, and a pending one an id with the pending prefix.
 */
const item = { ...store("Hello", 1, "flushed-transcript-1"), channel: 0 };
const message = {
  type: "korvel:interim-transcript",
  recordingSessionKey: "key",
  transcriptsBySourceChannel: { "microphone:0": [item] },
  pendingFinalTranscripts: [item],
};
// Most cases spoil one field of the valid message. An undefined field is left out by
// JSON.stringify, so it arrives as missing.
test.each<[string, unknown]>([
  ["no JSON", "stop-recording:memo_1:Ana"],
  ["nothing", null],
  ["another type", { ...message, type: "korvel:canvas-change" }],
  ["no session", { ...message, recordingSessionKey: null }],
  ["no channels", { ...message, transcriptsBySourceChannel: undefined }],
  ["a channel that is no list", { ...message, transcriptsBySourceChannel: { "microphone:0": {} } }],
  ["a line that is none", { ...message, transcriptsBySourceChannel: { "microphone:0": [null] } }],
  ["a line without a time", { ...message, pendingFinalTranscripts: [{ ...item, start_time: 1 }] }],
  [
    "a line that passes for a stored one",
    { ...message, pendingFinalTranscripts: [{ ...item, id: "item_1" }] },
  ],
])("a broadcast with %s is dropped", (_, sent) => {
  // The unspoilt message has to pass first, or a reader that refuses everything would pass the
  // test too.
  expect(readInterimBroadcast(JSON.stringify(message))).toBeDefined();
  expect(readInterimBroadcast(typeof sent === "string" ? sent : JSON.stringify(sent))).toBeUndefined();
});
