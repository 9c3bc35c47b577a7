/*
 * Runs the speech connection against a local WebSocket server that plays the speech-to-text
 * service. `record` builds a recorder and a session by hand, connects the microphone and returns
 * both ends, so that a test speaks through `peer` and looks at what was shown, stored or reported.
 * Messages travel over a real socket, which is why the tests wait with `vi.waitFor` before they
 * compare. The provider and the stubbed `fetch` are made anew for each test.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import type { LiveTranscript } from "@/shared/bridge/payloads/meetings";
import { recordingOf } from "@/shared/meetings/testing";
import { createApiClient } from "@/shared/service-client/create-api-client";
import type { Recorder } from "../session/recorder";
import { RecordingWindows } from "../session/recording-windows";
import { createSourceState, type SessionContext } from "../session/session-state";
import { speechParts } from "./speech-parts";
import { resultsMessage, startSpeechProvider } from "./testing";

const START = Date.UTC(2026, 4, 4, 9);

type Provider = Awaited<ReturnType<typeof startSpeechProvider>>;

let provider: Provider;

beforeEach(async () => {
  provider = await startSpeechProvider();
  // Whatever is fetched gets the grant as its answer. It sits under `data` because
  // `fetchDeepgramParams` returns that field of the body.
  vi.stubGlobal("fetch", async () => Response.json({ data: provider.grant }));
});
afterEach(async () => {
  vi.unstubAllGlobals();
  await provider.stop();
});

/** A recording whose microphone is connected. */
async function record() {
  const platform = createMemoryPlatform();
  const log = recordingLog();
  /** What the windows show of each channel, as it came. */
  const shown: string[] = [];
  const stored: string[] = [];
  const errors: unknown[] = [];
  // With no app windows, the texts can be observed in one place: `sendEvent` of the transcription
  // window below.
  const noAppWindows = { all: () => [], primary: () => undefined, records: () => [], async showPrimary() {} };
  const recorder = {
    log,
    crashReports: { captureException() {} },
    clock: platform.clock,
    client: createApiClient({
      baseUrl: "http://service.example",
      getAccessToken: async () => "token",
      getAppInfoHeader: async () => ({}),
      onSignOut() {},
      on418Response() {},
    }).fetchClient,
    windows: new RecordingWindows({
      bridge: new HostBridge(platform.windows, noAppWindows, log),
      appWindows: noAppWindows,
      neighbours: {},
      transcriptionWindow: {
        show() {},
        hide() {},
        storeWindowPosition() {},
        sendEvent: (_channel, ...[payload]) => {
          const { channel, transcripts } = payload as LiveTranscript;
          // Interim text is marked with "…". An empty list of transcripts gives "0: ", which is
          // how the tests recognise that channel 0 was cleared.
          const texts = transcripts.map(({ text, isInterim }) => `${text}${isInterim ? "…" : ""}`);
          shown.push(`${channel}: ${texts.join(" / ")}`);
        },
      },
    }),
    neighbours: {},
    speech: speechParts,
    switches: {
      sttProvider: "deepgram",
      sttRegion: "us",
      autoLanguageDetectionEnabled: false,
      suggestStopOnSilenceEnabled: false,
      recordingConsentNotificationEnabled: false,
    },
    activeSessionEpoch: 1,
    handleSTTError: (_source, error) => errors.push(error),
    forceStopTranscription() {},
  } satisfies Recorder;
  const session: SessionContext = {
    recording: recordingOf("recording"),
    sessionEpoch: 1,
    keyterms: undefined,
    transcriptionStartTime: START,
    transcriptionPersistenceQueue: {
      // Stored texts and the mark of a flush share one list, so a test can check that the words
      // came before the flush.
      add: (segments) => stored.push(...segments.map(({ text }) => text)),
      flush: async () => void stored.push("flushed"),
    },
    sources: { system: createSourceState(), microphone: createSourceState() },
    lastVoiceActivityTimestamp: null,
    silenceStopSuggestionShown: false,
  };
  const microphone = session.sources.microphone;
  // `getSTTClient` rejects while the source has no sample rate or channel count, so both are set
  // before `connect` runs.
  Object.assign(microphone, { sampleRate: 16_000, channelsCount: 1 });

  const connect = async () => {
    // Counted before connecting, so that the same number is afterwards the index of the new
    // connection: with one already there, the next is `connections[1]`.
    const count = provider.connections.length;
    const connection = await speechParts.getSTTClient(recorder, "microphone", session);
    await vi.waitFor(() => expect(provider.connections.length).toBeGreaterThan(count));
    const peer = provider.connections[count];
    if (!peer) throw new Error("Nobody connected");
    return { connection, peer };
  };
  return { recorder, session, microphone, shown, stored, errors, log, connect, ...(await connect()) };
}

const final = { is_final: true };
const endOfPhrase = { is_final: true, speech_final: true };

it("shows words as they come and stores them when their phrase ends", async () => {
  const { peer, shown, stored } = await record();
  peer.say(resultsMessage([{ text: "Good", start: 0, end: 0.5 }]));
  peer.say(resultsMessage([{ text: "Good morning.", start: 0, end: 1 }], final));
  // Heard better, at the same time: the earlier words give way.
  peer.say(resultsMessage([{ text: "Good evening.", start: 0, end: 1 }], final));
  await vi.waitFor(() => expect(shown.length).toBe(3));
  // Final words without `speech_final` are only buffered. They are shown at once, but reach the
  // queue when the phrase ends.
  expect(stored).toEqual([]);
  peer.say(resultsMessage([{ text: "Welcome.", start: 1, end: 2 }], endOfPhrase));
  // The end of the phrase shows two things: "Welcome." itself, and then the empty list that clears
  // the channel once its words are stored.
  await vi.waitFor(() => expect(shown.length).toBe(5));
  expect(shown).toEqual(["0: Good…", "0: Good morning.", "0: Good evening.", "0: Welcome.", "0: "]);
  expect(stored).toEqual(["Good evening.", "Welcome."]);
});

it("stores up to the end of an utterance, of its own channel only", async () => {
  const { peer, shown, stored, log } = await record();
  const second = { is_final: true, channel_index: [1, 2] };
  // The utterance below ends at 12. "Later." starts after that and stays buffered, while
  // "Rounded." ends only 0.1 s past it and is stored. "Beside." lies early enough, but belongs to
  // channel 1.
  peer.say(resultsMessage([{ text: "Later.", start: 12.5, end: 13 }], final));
  peer.say(resultsMessage([{ text: "Rounded.", start: 11, end: 12.1 }], final));
  peer.say(resultsMessage([{ text: "Beside.", start: 1, end: 2 }], second));
  // Without a channel index the handler throws. The receiver logs that, and the `UtteranceEnd`
  // that follows is still handled.
  peer.say(resultsMessage([{ text: "Nowhere.", start: 1, end: 2 }], { is_final: true, channel_index: [] }));
  peer.say({ type: "UtteranceEnd", channel: [0, 2], last_word_end: 12 });
  // The channel is cleared after the words went to the queue, so once this shows, `stored` can be
  // compared.
  await vi.waitFor(() => expect(shown.at(-1)).toBe("0: "));
  expect(stored).toEqual(["Rounded."]);
  const error = new Error("[microphone] Deepgram Transcript event is missing channel index");
  expect(log.lines.filter(({ level }) => level === "error")).toMatchObject([{ fields: { error } }]);
});

it("stores the last words of a stopped recording without showing them", async () => {
  const { recorder, session, connection, peer, shown, stored, errors } = await record();
  // Makes the session an inactive one, as after a stop. The connection's own epoch stays the same,
  // and its callbacks still count.
  recorder.activeSessionEpoch = 2;
  const stopped = connection.stop();
  // The words must come after the client asked for them, and before the socket closes, to be the
  // last words of a stopping connection.
  await vi.waitFor(() => expect(peer.heard).toContain("Finalize"));
  peer.say(resultsMessage([{ text: "Bye.", start: 0, end: 1 }], final));
  peer.socket.close(1000);
  await stopped;
  // On close, the buffered words go to the queue first and the queue is flushed afterwards. The
  // reverse order would leave "Bye." out of that flush.
  expect(stored).toEqual(["Bye.", "flushed"]);
  expect(shown).toEqual([]);
  expect(errors).toEqual([]);
  await expect(speechParts.getSTTClient(recorder, "system", session)).rejects.toThrow("inactive session");
});

it("stores words once when sound is sent again over a new connection", async () => {
  const { microphone, connect, peer, stored, errors } = await record();
  peer.say(resultsMessage([{ text: "Budget, please!", start: 8, end: 10 }], endOfPhrase));
  await vi.waitFor(() => expect(stored.length).toBe(1));
  expect(microphone.lastConfirmedTranscriptEndMs).toBe(10_000);

  // Sets up a reconnection by hand. The new epoch makes the old connection's callbacks stale, and
  // without a `sttClient` the next call builds another. Its sound starts 7 s into the recording,
  // and what lies between 7 s and 15 s is sound sent again.
  microphone.connectionEpoch += 1;
  microphone.sttClient = null;
  microphone.currentStreamStartOffsetMs = 7000;
  microphone.replayDedupeWindow = { startOffsetMs: 7000, endOffsetMs: 15_000 };
  const { peer: next } = await connect();
  // The old connection's words come from the new one too.
  peer.say(resultsMessage([{ text: "Stale.", start: 11, end: 12 }], endOfPhrase));
  peer.socket.terminate();
  // On the recording's clock this is 8.2 s to 10.1 s, over the stored phrase of 8 s to 10 s. It is
  // dropped although case and punctuation differ.
  next.say(resultsMessage([{ text: "budget please", start: 1.2, end: 3.1 }], final));
  // Lies at 11 s to 12 s, inside the repeated sound, but nothing like it was stored before. The
  // equal word after it lies at 16 s to 17 s, past the window's end at 15 s, and is kept.
  next.say(resultsMessage([{ text: "Thanks.", start: 4, end: 5 }], endOfPhrase));
  // Past the sound that was sent again, equal words were spoken twice.
  next.say(resultsMessage([{ text: "Thanks.", start: 9, end: 10 }], endOfPhrase));
  await vi.waitFor(() => expect(stored.length).toBe(3));
  expect(stored).toEqual(["Budget, please!", "Thanks.", "Thanks."]);
  // The old socket was cut off without a closing handshake. Its loss isn't reported, because its
  // epoch had passed.
  expect(errors).toEqual([]);
});

it("has one connection for all who send, and reports its loss", async () => {
  const { recorder, session, connection, peer, stored, shown, errors } = await record();
  expect(await speechParts.getSTTClient(recorder, "microphone", session)).toBe(connection);
  peer.say(resultsMessage([{ text: "Kept.", start: 0, end: 1 }], final));
  await vi.waitFor(() => expect(shown.length).toBe(1));
  // Cuts the socket without a closing handshake. "Kept." was final but its phrase hadn't ended, so
  // it is the close that stores it and clears the channel.
  peer.socket.terminate();
  await vi.waitFor(() => expect(errors.length).toBeGreaterThan(0));
  expect(stored).toEqual(["Kept."]);
  expect(shown).toEqual(["0: Kept.", "0: "]);
  expect(errors).toEqual([new Error("Deepgram connection closed unexpectedly")]);
});
