/*
 * Feeds short lists of transcript items to the formatter and compares the text that comes out. The
 * cases change one thing at a time: the gap between two items, their source, or an id that marks
 * words as interim.
 */
import { expect, test } from "vitest";
import type { TranscriptItem } from "@/api/types";
import { formatTranscriptText } from "./transcript-text";

const at = (ms: number) => new Date(1_800_000_000_000 + ms).toISOString();
/**
 * The text doubles as the id, so the interim case has to hand in an id of its own.
 */
const said = (
  text: string,
  start: number,
  end: number,
  other: Partial<TranscriptItem> = {},
): TranscriptItem => ({
  id: text,
  recording_id: "recording_1",
  source: "microphone",
  speaker: 0,
  text,
  start_time: at(start),
  end_time: at(end),
  ...other,
});

// A gap of 400 ms (500 to 900) keeps one line and a gap of 1000 ms (500 to 1500) starts a new one,
// as does a start at 400 before the end at 500.
test.each<[string, TranscriptItem[], string]>([
  ["nothing", [], ""],
  ["a breath", [said("One", 0, 500), said("two", 900, 1000)], "microphone-speaker-0: One two"],
  [
    "a pause",
    [said("One", 0, 500), said("two", 1500, 1600)],
    "microphone-speaker-0: One\nmicrophone-speaker-0: two",
  ],
  [
    "overlap",
    [said("One", 0, 500), said("two", 400, 800)],
    "microphone-speaker-0: One\nmicrophone-speaker-0: two",
  ],
  [
    "another source",
    [said("One", 0, 500), said("two", 600, 800, { source: "system" })],
    "microphone-speaker-0: One\nsystem-speaker-0: two",
  ],
  [
    "words that may still change",
    [said("One", 0, 500), said("tw", 550, 560, { id: "remote-interim-1" }), said("two", 600, 800)],
    "microphone-speaker-0: One two",
  ],
])("a transcript with %s", (_, items, text) => {
  expect(formatTranscriptText(items)).toBe(text);
});
