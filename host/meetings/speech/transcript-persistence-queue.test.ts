/*
 * Drives the queue with a clock that moves by hand and posts that a test answers itself. Each call
 * of `persistTranscripts` adds an entry to `posts`, which stays open until `store`, `fail` or
 * `refuse` settles it. `stored` and `stops` collect what the queue's callbacks report. Await those
 * answers before comparing, because the queue goes on only after the promise has settled.
 */
import { beforeEach, expect, it } from "vitest";
import type { TranscriptItem } from "@/api/types";
import { recordingLog } from "@/host/logging/testing";
import { MemoryClock, settled } from "@/host/platform/memory/memory-clock";
import type { TranscriptSegment } from "@/shared/bridge/payloads/meetings";
import { MINUTE_MS } from "@/shared/durations";
import { TranscriptPersistenceQueue } from "./transcript-persistence-queue";

interface Post {
  readonly texts: string[];
  store(): Promise<void>;
  fail(): Promise<void>;
  refuse(): Promise<void>;
}

let clock: MemoryClock;
let posts: Post[];
/** What the windows hear. */
let stored: string[];
let stops: string[];
let queue: TranscriptPersistenceQueue;

beforeEach(() => {
  clock = new MemoryClock();
  posts = [];
  stored = [];
  stops = [];
  queue = new TranscriptPersistenceQueue({
    recordingId: "recording",
    log: recordingLog(),
    clock,
    // Adds a fixed 500 ms to each delay: the first retry comes after 500 + 500 = 1000 ms and the
    // sixth after 3500 ms, so a minute on the clock is enough for any of them.
    random: () => 0.5,
    persistTranscripts: (_recordingId, segments) =>
      new Promise((resolve, reject) => {
        posts.push({
          texts: segments.map(({ text }) => text),
          store: () => after(() => resolve(segments.map(item))),
          fail: () => after(() => reject(new TypeError("fetch failed"))),
          refuse: () => after(() => resolve("recording_stopped")),
        });
      }),
    onTranscriptsPersistedCallback: (items) => stored.push(...items.map(({ text = "" }) => text)),
    onRecordingStoppedCallback: () => stops.push("by somebody else"),
    onRefusal: (refusal) => stops.push(refusal),
    onForceStop: () => stops.push("because of an error"),
  });
});

function line(text: string): TranscriptSegment {
  const time = clock.iso();
  const model = { voice_model: "nova-3", voice_model_version: "1", voice_model_uuid: "1" };
  const spoken = {
    text,
    speaker: 0,
    wordsCount: 1,
    confidence: 1,
    language: "en",
    source: "system",
  } as const;
  return { ...spoken, ...model, start_time: time, end_time: time };
}

function item(segment: TranscriptSegment): TranscriptItem {
  return { ...segment, id: segment.text, recording_id: "recording" };
}

/**
 * Waits after answering, so that the queue has handled the answer, and perhaps begun its next
 * post, when the caller goes on.
 */
function after(answer: () => void): Promise<void> {
  answer();
  return settled();
}

const postedTexts = () => posts.map(({ texts }) => texts);

it("sends what is said during a post right after it, never beside it", async () => {
  queue.add([line("one")]);
  queue.add([line("two")]);
  queue.add([line("three")]);
  // The first line is posted within `add` itself. The other two find a post running and wait to go
  // together.
  expect(postedTexts()).toEqual([["one"]]);
  await posts[0]?.store();
  expect(postedTexts()).toEqual([["one"], ["two", "three"]]);
  await posts[1]?.store();
  queue.add([line("four")]);
  await posts[2]?.store();
  expect(stored).toEqual(["one", "two", "three", "four"]);
});

it("brings the lines of an outage to the service once each", async () => {
  queue.add([line("one")]);
  // Six failures are the most that the queue bears while the recording runs. After each, the
  // minute sets off the retry, so a seventh post is open when the loop ends.
  for (let failure = 0; failure < 6; failure += 1) {
    await posts.at(-1)?.fail();
    await clock.advance(MINUTE_MS);
  }
  queue.add([line("two")]);
  // The first answer is for "one". "two" came during that post and goes out in the next, which the
  // second answer settles.
  await posts.at(-1)?.store();
  await posts.at(-1)?.store();
  expect(stored).toEqual(["one", "two"]);
  expect(stops).toEqual([]);
});

it("ends the recording after the seventh failure in a row, and goes on offering its lines", async () => {
  queue.add([line("one")]);
  for (let failure = 0; failure < 7; failure += 1) {
    await posts.at(-1)?.fail();
    await clock.advance(MINUTE_MS);
  }
  queue.add([line("two")]);
  // The seventh failure exceeds the limit, so no retry is planned, and adding "two" doesn't start
  // a post either.
  expect(posts).toHaveLength(7);
  expect(stops).toEqual(["because of an error"]);

  // A flush lifts that state and marks the recording as over. From then on failures only lead to
  // further retries, whatever their count, and `onForceStop` isn't called again.
  const flushed = queue.flush();
  await settled();
  for (let failure = 0; failure < 10; failure += 1) {
    await posts.at(-1)?.fail();
    await clock.advance(MINUTE_MS);
  }
  await flushed;
  await posts.at(-1)?.store();
  expect(stored).toEqual(["one", "two"]);
  expect(stops).toHaveLength(1);
});

it("drops the lines of a recording that somebody else has stopped", async () => {
  queue.add([line("one")]);
  queue.add([line("two")]);
  // A refusal empties the queue, so "two" is dropped unposted. "three" is ignored on arrival, and
  // the flush finds nothing to send.
  await posts[0]?.refuse();
  queue.add([line("three")]);
  await queue.flush();
  expect(postedTexts()).toEqual([["one"]]);
  expect(stops).toEqual(["by somebody else"]);
});

it("has stored everything when a flush ends, whether the running post succeeds or fails", async () => {
  queue.add([line("one")]);
  queue.add([line("two")]);
  let hasFlushed = false;
  const flushed = queue.flush().then(() => {
    hasFlushed = true;
  });
  await posts[0]?.fail();
  // At once: a quit doesn't wait for the next attempt.
  expect(postedTexts()).toEqual([["one"], ["two", "one"]]);
  expect(hasFlushed).toBe(false);
  await posts[1]?.store();
  await flushed;
  // Gives a leftover retry the time to fire. There must be none, or a third post would appear.
  await clock.advance(MINUTE_MS);
  expect(posts).toHaveLength(2);
});

it("goes on trying when a flush fails, as long as the client runs", async () => {
  queue.add([line("one")]);
  const flushed = queue.flush();
  // The first failure is that of the running post, the second that of the flush's own attempt. The
  // flush still resolves, and the retry follows 2 × 500 + 500 = 1500 ms later.
  await posts[0]?.fail();
  await posts[1]?.fail();
  await flushed;
  await clock.advance(MINUTE_MS);
  await posts[2]?.store();
  expect(stored).toEqual(["one"]);
});
