/*
 * Opens a WebSocket to the speech-to-text service for one audio source and looks after it until it
 * closes. A grant is fetched first, and the caller gets a `LiveConnection` only once the socket is
 * open. From then on sound goes out through `send`, and messages come back through
 * `receiveLiveMessages` to the callbacks in the options. `stop` asks the service to finish in
 * steps, each with a time limit. Whether a stop has begun decides if a close counts as wanted or
 * as a loss.
 */
import { WebSocket } from "ws";
import type { SpeechAccessGrant } from "@/api/types";
import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import type { SpeechConnection } from "../session/session-state";
import { STT_CLOSE_TIMEOUT_MS, STT_FINALIZE_WAIT_MS } from "../session/stt-settings";
import { type LiveSound, liveAddress, type SpeechRegion } from "./live-address";
import { type LiveMessageReceiver, receiveLiveMessages } from "./receive-live-messages";
import { throttled } from "./throttled";

export interface LiveTranscriptionOptions
  extends LiveSound,
    Omit<LiveMessageReceiver, "streamStartOffsetSeconds"> {
  /** How far into the recording this connection's sound begins. */
  readonly streamStartOffsetSeconds?: number;
  /** Hears once at most that the open connection broke. */
  readonly errorCallback: (error: Error) => void;
  /**
   * Runs when the opened socket has closed, wanted or not. That can be after `stop` has resolved,
   * if the service was slow to close.
   */
  readonly closeCallback: () => void;
}

export interface SpeechServiceAccess {
  /** Each connection needs a grant of its own. */
  readonly fetchDeepgramParams: () => Promise<SpeechAccessGrant>;
  readonly region: SpeechRegion;
  readonly clock: HostClock;
  readonly log: Log;
}

const KEEP_ALIVE_MS = 3000;
/**
 * When the handshake takes longer, the socket fails and the connect promise rejects.
 */
const OPENING_TIMEOUT_MS = 10_000;
/** Results are far smaller. */
const MAX_MESSAGE_BYTES = 1024 * 1024;
const SENT_AUDIO_LOG_MS = 30_000;

/** Opens one source's connection to the speech-to-text service. Rejects when it doesn't open. */
export async function connectLiveTranscription(
  options: LiveTranscriptionOptions,
  access: SpeechServiceAccess,
): Promise<SpeechConnection> {
  const deepgramParams = await access.fetchDeepgramParams();
  const socket = new WebSocket(liveAddress(deepgramParams, access.region, options), {
    headers: { authorization: `Bearer ${deepgramParams.access_token}` },
    handshakeTimeout: OPENING_TIMEOUT_MS,
    maxPayload: MAX_MESSAGE_BYTES,
    perMessageDeflate: false,
  });
  // Whichever event comes first settles the promise, and a later `reject` changes nothing. Its
  // listener still matters, as an "error" event without one would be thrown.
  return new Promise((resolve, reject) => {
    // The connection listens before anything can arrive.
    socket.once("open", () => resolve(new LiveConnection(socket, options, access)));
    // Stays: a socket that is given up may fail once more.
    socket.on("error", reject);
  });
}

class LiveConnection implements SpeechConnection {
  readonly #socket: WebSocket;
  readonly #options: LiveTranscriptionOptions;
  readonly #clock: HostClock;
  readonly #log: Log;
  /**
   * Resolves at the close and never rejects, so waiting for it needs no error handling.
   */
  readonly #closed: Promise<void>;
  readonly #endKeepAlive: () => void;
  readonly #logSentAudio: () => void;
  #hasReportedError = false;
  /**
   * Set by the first `stop` and shared by later ones. It also tells `#finishClosed` that the close
   * was asked for.
   */
  #stopping: Promise<void> | undefined;

  constructor(socket: WebSocket, options: LiveTranscriptionOptions, { clock, log }: SpeechServiceAccess) {
    const { source, streamStartOffsetSeconds = 0 } = options;
    this.#socket = socket;
    this.#options = options;
    this.#clock = clock;
    this.#log = log;
    log.info(`${source} Deepgram event: Open`);
    this.#logSentAudio = throttled(clock, SENT_AUDIO_LOG_MS, () =>
      log.info(`${source} audio capture (this log is throttled)`),
    );
    // Runs whether or not sound is flowing. The check skips a socket that has begun to close but
    // hasn't reported it yet.
    this.#endKeepAlive = clock.every(KEEP_ALIVE_MS, () => {
      if (this.#isOpen()) this.#tell("KeepAlive");
    });
    const receive = receiveLiveMessages({ ...options, streamStartOffsetSeconds }, log, clock);
    socket.on("message", (data) => receive(data.toString()));
    socket.on("error", (error) => this.#reportError(error));
    this.#closed = new Promise((resolve) => {
      // Resolving first is harmless to the order: waiting code goes on only after this handler, so
      // `closeCallback` has run before a waiting `stop` resolves.
      socket.addEventListener("close", (event) => {
        resolve();
        this.#finishClosed(event);
      });
    });
  }

  /**
   * Throws on a closed connection instead of dropping the sound silently, so the caller must
   * handle that.
   */
  send(bytes: Uint8Array): void {
    if (!this.#isOpen()) throw new Error(`${this.#options.source} Deepgram connection is not open`);
    this.#socket.send(bytes);
    this.#logSentAudio();
  }

  stop(): Promise<void> {
    this.#stopping ??= this.#finish();
    return this.#stopping;
  }

  async #finish(): Promise<void> {
    const { source } = this.#options;
    this.#endKeepAlive();
    if (!this.#isOpen()) return;
    // The service then returns the words of all sound that it holds.
    this.#tell("Finalize");
    // A close during this wait ends the stop early, without "CloseStream".
    if (await this.#closesWithin(STT_FINALIZE_WAIT_MS)) return;
    this.#log.info(`Closing ${source} deepgram connection`);
    // Checked again, because the socket may have started closing during the wait.
    if (this.#isOpen()) this.#tell("CloseStream");
    if (await this.#closesWithin(STT_CLOSE_TIMEOUT_MS)) return;
    this.#log.warn(`${source} Deepgram close event did not arrive within timeout after stop`);
    // Nobody waits any longer, but what still arrives until the socket has closed counts as before.
    this.#socket.close();
  }

  #finishClosed({ code, reason, wasClean }: { code: number; reason: string; wasClean: boolean }): void {
    const { source, closeCallback } = this.#options;
    this.#endKeepAlive();
    closeCallback();
    this.#log.info(`${source} Deepgram event: Close`, { code, reason: reason || "unknown", wasClean });
    // After a socket error the close that follows adds no second report.
    if (this.#stopping || this.#hasReportedError) return;
    this.#log.warn(`${source} Deepgram connection closed unexpectedly, triggering error recovery`);
    this.#reportError(new Error("Deepgram connection closed unexpectedly"));
  }

  #reportError(error: Error): void {
    if (this.#hasReportedError) return;
    this.#hasReportedError = true;
    this.#options.errorCallback(error);
  }

  #isOpen(): boolean {
    return this.#socket.readyState === this.#socket.OPEN;
  }

  /**
   * Commands go as JSON text, such as {"type":"Finalize"}, while sound goes as binary, which keeps
   * the two apart.
   */
  #tell(type: "KeepAlive" | "Finalize" | "CloseStream"): void {
    this.#socket.send(JSON.stringify({ type }));
  }

  /**
   * True when the socket closes in time or already has, false when the time runs out first. A
   * close cancels the timer, and one that comes after the timeout no longer changes the answer.
   */
  #closesWithin(ms: number): Promise<boolean> {
    return new Promise((resolve) => {
      const endWait = this.#clock.after(ms, () => resolve(false));
      void this.#closed.then(() => {
        endWait();
        resolve(true);
      });
    });
  }
}
