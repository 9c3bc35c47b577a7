/*
 * Checks language detection from the bare decisions up to the request that goes over the wire. The
 * decisions are called directly with numbers at their limits. The buffering runs against a stubbed
 * fetch, which notes each request and takes its answers from a list, while suggestions and
 * captured exceptions land together in one list of cards. The last test leaves fetch alone and
 * asks a test service instead.
 */
import { afterEach, expect, it, onTestFinished, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { startTestService } from "@/service/testing";
import { recordingOf } from "@/shared/meetings/testing";
import type { Recorder } from "../session/recorder";
import { createSourceState, type SessionContext } from "../session/session-state";
import { detectSpokenLanguage } from "./detect-spoken-language";
import { LanguageDetection } from "./language-detection";
import { shouldRedetectLanguage, suggestLanguageChange } from "./suggest-language-change";

/**
 * Low, to keep the arrays small: eight seconds of one channel are 128,000 bytes.
 */
const RATE = 8000;
/**
 * Well above the level at which a window counts as too quiet, unlike the 100 and 200 used below.
 */
const LOUD = 9000;

// Without this the stub would still answer in the last test, which needs the real fetch.
afterEach(() => vi.unstubAllGlobals());

// The rows cover one reason each: a region is cut off, 0.75 itself isn't enough, "en-GB" is
// already English, "multi" covers French but not Swedish, Portuguese isn't on offer, and Italian
// was suggested last.
it.each([
  { heard: "de-CH", confidence: 0.9, current: "en", suggests: "de" },
  { heard: "de", confidence: 0.75, current: "en", suggests: null },
  { heard: "en", confidence: 0.9, current: "en-GB", suggests: null },
  { heard: "fr", confidence: 0.9, current: "multi", suggests: null },
  { heard: "sv", confidence: 0.9, current: "multi", suggests: "sv" },
  { heard: "pt", confidence: 0.9, current: "en", suggests: null },
  { heard: "it", confidence: 0.9, current: "en", suggests: null, last: "it" },
])("$heard at $confidence in a recording in $current suggests $suggests", (row) => {
  const { suggest, languageCode } = suggestLanguageChange({
    detectedLanguage: row.heard,
    confidence: row.confidence,
    currentLanguage: row.current,
    lastSuggestedLanguage: row.last ?? null,
  });
  expect(suggest ? languageCode : null).toBe(row.suggests);
});

it("listens again after five unsure lines, but not soon after the last time", () => {
  // With a last detection at 0 exactly 120,000 ms have passed, which is just enough; with 1 it is
  // 119,999 and too soon.
  const ask = (recentConfidences: number[], lastDetectionTimestamp: number | null = 0) =>
    shouldRedetectLanguage({ recentConfidences, lastDetectionTimestamp, now: 120_000 });
  expect(ask([0.1, 0.1, 0.1, 0.1])).toBe(false);
  // Just the last five count: their mean is 0.49, while the leading 1 would lift it to about 0.58.
  expect(ask([1, 0.49, 0.49, 0.49, 0.49, 0.49])).toBe(true);
  // A mean of exactly 0.5 isn't low yet.
  expect(ask([0.5, 0.5, 0.5, 0.5, 0.5])).toBe(false);
  expect(ask([0.1, 0.1, 0.1, 0.1, 0.1], 1)).toBe(false);
});

/** A recording in English, and a speech-to-text service that hears what the test says. */
function record(answers: { language: string; confidence: number }[]) {
  const platform = createMemoryPlatform();
  const log = recordingLog();
  const cards: unknown[] = [];
  /** The first sample of what each request sent, and its parameters. */
  const requests: { first: number; query: URLSearchParams }[] = [];
  // Open from the start. A test puts a pending promise here to hold an answer back.
  const gate = { opens: Promise.resolve() };
  vi.stubGlobal("fetch", async (address: URL, { body }: { body: Uint8Array }) => {
    // Each source is filled with one constant value, so the first sample tells which of them was
    // sent.
    requests.push({ first: new DataView(body.buffer).getInt16(0, true), query: address.searchParams });
    await gate.opens;
    // Once the list is used up, both fields are undefined, which counts as no answer.
    const { language, confidence } = answers.shift() ?? {};
    const channel = { detected_language: language, language_confidence: confidence };
    // Not a real answer, whose body would take its own time.
    return { ok: true, json: async () => ({ results: { channels: [channel] } }) };
  });
  const detection = new LanguageDetection();
  // Exceptions go into the cards as well, so a test that expects no cards also notices a crash.
  const recorder = {
    log,
    crashReports: { captureException: (error: unknown) => void cards.push(error) },
    clock: platform.clock,
    client: {
      POST: async () => ({
        data: { data: { access_token: "grant", base_url: "http://us", eu_base_url: "http://eu" } },
      }),
    },
    neighbours: { notificationWindow: { show: (card: unknown) => void cards.push(card) } },
    switches: { autoLanguageDetectionEnabled: true, sttRegion: "us" },
    activeSessionEpoch: 1,
  } as unknown as Recorder & { activeSessionEpoch: number };
  const session = {
    recording: recordingOf("a"),
    sessionEpoch: 1,
    sources: { system: createSourceState(), microphone: createSourceState() },
  } as unknown as SessionContext;
  // Sound from a source without a rate or a channel count would be skipped.
  for (const source of Object.values(session.sources)) {
    Object.assign(source, { sampleRate: RATE, channelsCount: 1 });
  }

  /** Eight seconds of both sources, and what follows from them. */
  const hear = async ({ system = 0, microphone = LOUD } = {}) => {
    // The microphone speaks first and so fills its eight seconds while the system has seven. If
    // that starts a request, the system's eighth second is dropped.
    for (let second = 0; second < 8; second++) {
      const say = (source: "system" | "microphone", loudness: number) =>
        detection.bufferAudioForLanguageDetection(
          recorder,
          source,
          new Int16Array(RATE).fill(loudness),
          session,
        );
      say("microphone", microphone);
      say("system", system);
    }
    await settle();
  };
  // By the time an immediate runs, the promise callbacks of the faked request are through, as none
  // of the fakes waits for a timer.
  const settle = () => new Promise((resolve) => setImmediate(resolve));
  return { detection, recorder, cards, requests, gate, hear, settle };
}

it("asks about the louder source and offers the language once it is sure", async () => {
  const { hear, requests, cards } = record([
    { language: "de", confidence: 0.6 },
    { language: "de", confidence: 0.9 },
  ]);
  // Too quiet on both sides: the window is thrown away without a request.
  await hear({ microphone: 100, system: 200 });
  expect(requests).toEqual([]);
  await hear();
  expect(requests).toMatchObject([{ first: LOUD }]);
  expect(Object.fromEntries(requests[0]?.query ?? [])).toMatchObject({
    detect_language: "true",
    sample_rate: String(RATE),
    channels: "1",
  });
  // 0.6 isn't above the threshold, so the next window has to ask again.
  expect(cards).toEqual([]);
  await hear();
  expect(cards).toEqual([
    { type: "language-detection-suggestion", detectedLanguage: "de", currentLanguage: "en" },
  ]);
  // A sure answer ends the buffering, and the count stays at two.
  await hear();
  expect(requests).toHaveLength(2);
});

it("gives up after five unanswered questions", async () => {
  const { hear, requests } = record([]);
  // Windows six and seven find no attempts left.
  for (let window = 1; window <= 7; window++) {
    await hear();
    expect(requests).toHaveLength(Math.min(window, 5));
  }
});

it("drops an answer that comes after the recording's end", async () => {
  const { hear, requests, cards, gate, recorder, detection, settle } = record([
    { language: "de", confidence: 0.9 },
  ]);
  let open = () => {};
  // The executor runs at once, so `open` is the real resolve by the time it is called.
  gate.opens = new Promise((resolve) => {
    open = resolve;
  });
  await hear();
  expect(requests).toHaveLength(1);
  // The answer is sure enough for a card; just the change of session may hold it back.
  recorder.activeSessionEpoch = 2;
  detection.reset();
  open();
  await settle();
  expect(cards).toEqual([]);
});

it("understands what the speech-to-text service answers, and takes a refusal for no answer", async () => {
  const service = await startTestService();
  onTestFinished(() => service.stop());
  const { data } = await service.as("user_ana").POST("/ai_resources/deepgram/temporary_tokens");
  const { access_token = "", base_url = "" } = data?.data ?? {};
  // One second of a 200 Hz sine, since RATE samples are taken of it.
  const tone = (_: unknown, index: number) => LOUD * Math.sin((2 * Math.PI * 200 * index) / RATE);
  const sound = new Uint8Array(Int16Array.from({ length: RATE }, tone).buffer);
  const logger = recordingLog();
  const ask = (token: string) =>
    detectSpokenLanguage(sound, token, { baseUrl: base_url, sampleRate: RATE, channels: 1, logger });
  expect(await ask(access_token)).toEqual({ language: "de", confidence: 0.99 });
  expect(await ask("nobody's")).toBeNull();
  // Shows that the null came from the refusal and not from an unexpected error.
  expect(JSON.stringify(logger.lines)).toContain("Deepgram error 401");
});
