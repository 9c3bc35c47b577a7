/*
 * Builds a transcription manager with the real bridge, window registry and OpenRecordings on an
 * in-memory platform, and fakes the service's POST, the speech connections, the permissions, the
 * pill and the cards. The fakes look at mutable objects such as service, line and machine when
 * they are called, so a test changes their behaviour in mid-run by assigning to them. Sound goes
 * in through hear, which moves the clock along. What came of it is read from the noted requests,
 * stored lines, connections, cards and the messages that the window's page received.
 */
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { flushPendingDeepgramFinalTranscripts } from "@/host/meetings/speech/final-transcripts";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import type { OpenRecording } from "@/host/settings/keys";
import { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { AudioSource, NotificationPayload } from "@/shared/bridge/payloads/meetings";
import { decodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { createTranscriptionManager } from "./create-transcription-manager";
import { OpenRecordings } from "./open-recordings";
import type { Recorder, SpeechParts } from "./recorder";
import type { SessionContext, SpeechConnection } from "./session-state";

/** One connection to a speech-to-text service that only notes what it hears. */
export class TestConnection implements SpeechConnection {
  readonly source: AudioSource;
  /** Where its sound begins, in milliseconds of the source's sound. */
  readonly startOffsetMs: number | null;
  /** The first sample of each piece. */
  readonly heard: number[] = [];
  /**
   * Set to false, it makes send throw, as the interface asks of a connection that isn't open.
   */
  isOpen = true;
  /**
   * Only a note for the test: send looks at isOpen alone and still takes sound after a stop.
   */
  isStopped = false;

  constructor(source: AudioSource, startOffsetMs: number | null) {
    this.source = source;
    this.startOffsetMs = startOffsetMs;
  }

  send(bytes: Uint8Array): void {
    if (!this.isOpen) throw new Error("The connection is not open");
    // Little-endian, and read from byteOffset because the bytes may be a view into a larger
    // buffer. As hear numbers the pieces, the list shows which ones arrived, in what order and
    // whether twice.
    this.heard.push(new DataView(bytes.buffer, bytes.byteOffset).getInt16(0, true));
  }

  async stop(): Promise<void> {
    this.isStopped = true;
  }
}

export const SAMPLE_RATE = 16_000;

/** A manager with one app window, on a machine and before services that do what the test says. */
export function openManager(
  remembered: { openRecordings: readonly OpenRecording[] } = { openRecordings: [] },
) {
  const platform = createMemoryPlatform({ system: "windows" });
  const log = recordingLog();
  const appWindows = new AppWindowRegistry(log);
  const bridge = new HostBridge(platform.windows, appWindows, log);
  appWindows.registerAppWindow(
    platform.windows.open({ bounds: { x: 0, y: 0, width: 800, height: 600 }, pageArguments: [] }),
  );

  const service = {
    /** What was asked of it, as "/recordings/a/stop". */
    requests: [] as string[],
    /** The lines that it stored, with their recording. */
    stored: [] as { readonly recordingId: string; readonly text: string }[],
    isDown: false,
    /** What it answers to everything, once the canvas is deleted or closed to the user. */
    refusal: null as { readonly status: number; readonly code: string | null } | null,
    /** What a test waits for before the next recording is created. */
    createRecording: async () => "recording_next",
  };
  // The order of the steps counts: a request is noted before anything can fail, so failed ones
  // show up in requests too. Then come the lost network, the refusal and at last the answer that
  // fits the path.
  const POST = async (path: string, { params, body }: PostOptions) => {
    const { canvas_id, recording_id = "" } = params?.path ?? {};
    service.requests.push(
      path.replace("{canvas_id}", canvas_id ?? "").replace("{recording_id}", recording_id),
    );
    // Rejects instead of answering with an error, as fetch does without a network.
    if (service.isDown) throw new TypeError("fetch failed");
    const { refusal } = service;
    // What has been stopped may be stopped again.
    const isHarmless = refusal?.code === "recording_stopped" && path.endsWith("/stop");
    if (refusal && !isHarmless)
      return { error: { code: refusal.code }, response: { status: refusal.status } };
    // Only creating a recording has a path with this ending. A stop goes on to the loop below,
    // where its missing body stores nothing.
    if (path.endsWith("/recordings")) return { data: { data: { id: await service.createRecording() } } };
    for (const { text } of body ?? []) service.stored.push({ recordingId: recording_id, text });
    return { data: { data: [] } };
  };

  const connections: TestConnection[] = [];
  const line = { isDown: false };
  let recorder: Recorder | undefined;
  const sessions: SessionContext[] = [];
  const speech: SpeechParts = {
    // Also catches the recorder and each new session as they come by. Until the first call,
    // recorder() answers undefined and sessions is empty.
    getSTTClient(given, source, session) {
      recorder = given;
      if (!sessions.includes(session)) sessions.push(session);
      const state = session.sources[source];
      // The promise is kept before it settles, so that all who send meanwhile share one
      // connection. A rejected one is kept as well, and handed out again until sttClient is set
      // back to null.
      state.sttClient ??= line.isDown ? Promise.reject(new Error("No way to the service")) : connect();
      return state.sttClient;

      // Awaits nothing, so the connection is in the list as soon as getSTTClient returns.
      async function connect() {
        const connection = new TestConnection(source, state.currentStreamStartOffsetMs);
        connections.push(connection);
        return connection;
      }
    },
    flushPendingDeepgramFinalTranscripts,
  };

  const permissions = { audioCapture: "granted", microphone: "granted" } as const;
  const cards: NotificationPayload[] = [];
  const pill = { isShown: false };
  // The manager gets functions that read these fields at each call, so a replaced
  // getRecordingPermissions or a changed flag counts from the next call on.
  const machine = {
    getRecordingPermissions: async (): Promise<{
      audioCapture: "granted";
      microphone: "granted" | "denied";
    }> => permissions,
    boxes: [] as (string | undefined)[],
    isAutoStopOn: false,
    isCardVisible: false,
  };
  // Reports are dropped: an error that the code catches and reports doesn't fail a test by itself.
  const crashReports = { captureException() {} } as never;
  const openRecordings = new OpenRecordings({
    clock: platform.clock,
    client: { POST: POST as never },
    settings: {
      // The key can be ignored, since OpenRecordings asks for one setting only.
      getSetting: () => remembered.openRecordings as never,
      setSetting: (_key, list) => {
        // Written to the caller's object, so that a second openManager with the same object finds
        // what the first one left.
        remembered.openRecordings = list as never;
      },
    },
    crashReports,
    activeUserId: () => "user_1",
  });
  const manager = createTranscriptionManager({
    platform,
    logger: { log, crashReports },
    bridge,
    appWindows,
    mainWindow: {
      blurClock: { lockBlurredTime() {}, unlockBlurredTime() {} } as never,
      isFocused: () => false,
      ensureExists: async () => {},
      showMessageBox: async ({ title }) => void machine.boxes.push(title),
    },
    client: { POST: POST as never },
    openRecordings,
    capture: platform.sound,
    permissions: { getRecordingPermissions: () => machine.getRecordingPermissions() },
    transcriptionWindow: {
      show() {
        pill.isShown = true;
      },
      hide() {
        pill.isShown = false;
      },
      storeWindowPosition() {},
      sendEvent() {},
    },
    neighbours: {
      notificationWindow: {
        isVisible: () => machine.isCardVisible,
        // With this, a visible card keeps LongRecordingSuggestion from showing its own.
        isStacked: () => false,
        show: (card) => void cards.push(card),
        // Emptied in place, because the test holds this same array.
        close: () => void cards.splice(0),
        dismissNotificationsByType: (type) =>
          void cards.splice(0, cards.length, ...cards.filter((card) => card.type !== type)),
        sendEvent() {},
      },
      getAutoStopRecordingsEnabled: () => machine.isAutoStopOn,
    },
    speech,
  });

  /** What the app window was told on a channel, oldest first. */
  const told = (channel: string) =>
    platform.windows
      .all()
      .flatMap((window) => window.page.received)
      .map((text) => decodeMessage<HostToPage>(text))
      .filter((message) => message.kind === "message" && message.channel === channel)
      .map((message) => (message.kind === "message" ? message.payload : undefined));

  // Shared by both sources, so no two pieces begin with the same number while a test stays below
  // 32,768 of them.
  let nextSample = 1;
  /** Captures pieces of so many milliseconds, one after the other. Each begins with the next number. */
  async function hear(source: AudioSource, count = 1, ms = 100, loudness = 0) {
    for (let piece = 0; piece < count; piece++) {
      // With the defaults, 16,000 * 100 / 1000 = 1600 samples.
      const samples = new Int16Array((SAMPLE_RATE * ms) / 1000).fill(loudness);
      samples[0] = nextSample++;
      platform.sound.play(source, samples, SAMPLE_RATE);
      // Timers that fall due within the piece's length run before the next piece is played.
      await platform.clock.advance(ms);
    }
  }

  return {
    manager,
    bridge,
    openRecordings,
    platform,
    service,
    connections,
    line,
    sessions,
    machine,
    cards,
    pill,
    told,
    hear,
    // A function, because the variable is still undefined when this object is made.
    recorder: () => recorder,
  };
}

interface PostOptions {
  readonly params?: { readonly path?: { readonly canvas_id?: string; readonly recording_id?: string } };
  readonly body?: readonly { readonly text: string }[];
}
