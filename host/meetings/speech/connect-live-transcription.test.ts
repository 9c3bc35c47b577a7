/*
 * Runs live connections against a speech provider started for each test and checks what both sides
 * get. `connect` opens one connection and collects its callbacks in arrays. A test then plays the
 * service through `peer` and reads those arrays. Socket traffic takes real time, so tests poll
 * with `vi.waitFor`, while the connection's own timers run on the `MemoryClock` that tests advance
 * by hand. What the peer must have heard first is therefore awaited before the clock moves on.
 */
import { afterEach, expect, it, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { MemoryClock, settled } from "@/host/platform/memory/memory-clock";
import { connectLiveTranscription } from "./connect-live-transcription";
import type { TranscriptEvent, UtteranceEndEvent } from "./receive-live-messages";
import { resultsMessage, startSpeechProvider } from "./testing";

const START = Date.UTC(2026, 4, 4, 9);

/**
 * Set by `connect` before it tries to open anything, so the cleanup has a provider to stop even
 * when the connection is refused.
 */
let provider: Awaited<ReturnType<typeof startSpeechProvider>>;
afterEach(() => provider.stop());

async function connect(options: Parameters<typeof startSpeechProvider>[0] = {}, grantParts: object = {}) {
  provider = await startSpeechProvider(options);
  const clock = new MemoryClock();
  const transcripts: TranscriptEvent[] = [];
  const utteranceEnds: UtteranceEndEvent[] = [];
  /** What became of the connection. */
  const ends: string[] = [];
  const connection = await connectLiveTranscription(
    {
      source: "microphone",
      sampleRate: 16_000,
      channelsCount: 1,
      language: "da",
      keyterms: ["Korvel", "smørrebrød"],
      transcriptionStartTime: START,
      streamStartOffsetSeconds: 60,
      transcriptCallback: (event) => transcripts.push(event),
      utteranceEndCallback: (event) => utteranceEnds.push(event),
      // Errors and closes share one array, so tests can check their order as well as their number.
      errorCallback: ({ message }) => ends.push(message),
      closeCallback: () => ends.push("closed"),
    },
    {
      clock,
      log: recordingLog(),
      region: "us",
      // Spread last, so a test's own parts win over the provider's grant.
      fetchDeepgramParams: async () => ({ ...provider.grant, ...grantParts }),
    },
  );
  await vi.waitFor(() => expect(provider.connections.length).toBeGreaterThan(0));
  const [peer] = provider.connections;
  if (!peer) throw new Error("Nobody connected");
  return { connection, peer, clock, transcripts, utteranceEnds, ends };
}

it("tells the service of the sound, the canvas's words and the grant's notes", async () => {
  const { peer } = await connect({}, { tags: ["desktop"], metadata: { user: "ana", team: null, plan: "" } });
  // Compares pairs in order, because `keyterm` repeats and an object would keep only one. Of the
  // metadata only `user` appears: `team` is null and `plan` is empty, and such values are left
  // out.
  expect([...peer.parameters]).toEqual([
    ["punctuate", "true"],
    ["language", "da"],
    ["encoding", "linear16"],
    ["sample_rate", "16000"],
    ["channels", "1"],
    ["diarize", "true"],
    ["smart_format", "true"],
    ["mip_opt_out", "true"],
    ["model", "nova-3"],
    ["interim_results", "true"],
    ["endpointing", "500"],
    ["utterances", "true"],
    ["utterance_end_ms", "1000"],
    ["keyterm", "Korvel"],
    ["keyterm", "smørrebrød"],
    ["tag", "desktop"],
    ["extra", "user:ana"],
  ]);
});

it("makes lines of what each speaker says, in the recording's time", async () => {
  const { peer, transcripts, utteranceEnds } = await connect();
  // None of these may end the connection or be taken for words.
  peer.socket.send("no message");
  peer.say({ type: "Results", channel: "broken" });
  peer.say({ type: "SpeechStarted" });
  peer.say(resultsMessage([{ text: " ", start: 0, end: 0 }]));
  // A change of speaker starts a new line, so four words become three lines. The stream starts 60
  // seconds into the recording, so a word at 1 is expected at 61.
  peer.say(
    resultsMessage(
      [
        { text: "Hi", start: 1, end: 1.25, speaker: 0, confidence: 0.98765 },
        { text: "Ana.", start: 1.5, end: 2, speaker: 0, confidence: 0.5 },
        { text: "Hello!", start: 2.5, end: 3, speaker: 1, confidence: 0.123456 },
        { text: "So…", start: 4, end: 4.5 },
      ],
      { is_final: true },
    ),
  );
  peer.say({ type: "UtteranceEnd", channel: [0, 1], last_word_end: 4.5 });
  // The utterance end was sent last and messages keep their order, so once it is here all earlier
  // ones have been handled.
  await vi.waitFor(() => expect(utteranceEnds.length).toBeGreaterThan(0));
  expect(utteranceEnds).toEqual([{ source: "microphone", channel: [0, 1], lastWordEnd: 64.5 }]);
  expect(transcripts).toHaveLength(1);
  expect(transcripts[0]).toMatchObject({ isFinal: true, speechFinal: false, voice_model_version: "7" });
  const at = (seconds: number) => new Date(START + seconds * 1000).toISOString();
  const line = { language: "da", speaker: 0, wordsCount: 1 };
  // The first confidence is the mean of 0.98765 and 0.5, which is 0.743825, rounded to 0.7438. A
  // line of one word keeps its value unrounded.
  expect(transcripts[0]?.transcripts).toEqual([
    { ...line, text: "Hi Ana.", wordsCount: 2, confidence: 0.7438, start_time: at(61), end_time: at(62) },
    { ...line, text: "Hello!", speaker: 1, confidence: 0.123456, start_time: at(62.5), end_time: at(63) },
    { ...line, text: "So…", confidence: 0.9, start_time: at(64), end_time: at(64.5) },
  ]);
});

it("lets the service finish once, however often it is stopped", async () => {
  const { connection, peer, clock, transcripts, ends } = await connect();
  // 320 bytes are 160 samples of 16 bits, or 10 ms at 16,000 per second.
  connection.send(new Uint8Array(320));
  await vi.waitFor(() => expect(peer.heard.length).toBe(1));
  // Exactly one keep-alive interval, hence the single "KeepAlive" below.
  await clock.advance(3000);
  const stops = Promise.all([connection.stop(), connection.stop()]);
  await vi.waitFor(() => expect(peer.heard).toContain("Finalize"));
  // The words of the sound that the service still held.
  peer.say(resultsMessage([{ text: "Bye.", start: 0, end: 1 }], { is_final: true }));
  await vi.waitFor(() => expect(transcripts.length).toBe(1));
  // Ends the wait that follows "Finalize", so that "CloseStream" goes out.
  await clock.advance(1000);
  await stops;
  expect(peer.heard).toEqual(["sound", "KeepAlive", "Finalize", "CloseStream"]);
  expect(ends).toEqual(["closed"]);
  expect(() => connection.send(new Uint8Array(320))).toThrow("microphone Deepgram connection is not open");
});

it("waits only so long for a service that doesn't close, and then closes itself", async () => {
  const { connection, peer, clock, ends } = await connect({ closesWhenAsked: false });
  const stopped = connection.stop();
  await clock.advance(1000);
  await vi.waitFor(() => expect(peer.heard).toContain("CloseStream"));
  await clock.advance(10_000);
  await stopped;
  // Still empty, since `stop` resolved by its timeout and not by a close. The close is reported
  // later.
  expect(ends).toEqual([]);
  await vi.waitFor(() => expect(ends.length).toBeGreaterThan(0));
  expect(ends).toEqual(["closed"]);
});

it("reports a lost connection once, and is silent then", async () => {
  const { connection, peer, clock, ends } = await connect();
  peer.socket.terminate();
  await vi.waitFor(() => expect(ends.length).toBe(2));
  // Needs no clock step: with the socket gone, `stop` has nothing to wait for.
  await connection.stop();
  await clock.advance(10_000);
  await settled();
  // The close callback runs before the error is reported.
  expect(ends).toEqual(["closed", "Deepgram connection closed unexpectedly"]);
  expect(peer.heard).toEqual([]);
});

it("rejects when the service refuses the connection", async () => {
  // The refusal comes during the handshake, so it rejects the promise and `errorCallback` isn't
  // involved.
  await expect(connect({ token: "another" })).rejects.toThrow("401");
});
