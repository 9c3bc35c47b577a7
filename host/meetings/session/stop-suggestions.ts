import type { Unsubscribe } from "@/host/platform/events";
import { MINUTE_MS } from "@/shared/durations";
import type { Recorder } from "./recorder";
import type { SessionContext } from "./session-state";

/** What is no louder is nobody's voice. */
const SILENCE_LEVEL = 0.05;
const SILENCE_MS = MINUTE_MS;
/** Meetings begin with waiting for others. */
const MIN_RECORDING_MS = 180_000;

/** Suggests once in a recording to stop it: when people spoke, and then nobody did for a minute. */
export function suggestStopAfterSilence(recorder: Recorder, session: SessionContext, level: number): void {
  if (!recorder.switches.suggestStopOnSilenceEnabled || session.silenceStopSuggestionShown) return;
  const now = recorder.clock.now();
  if (level > SILENCE_LEVEL) {
    session.lastVoiceActivityTimestamp = now;
    return;
  }
  const { lastVoiceActivityTimestamp, transcriptionStartTime } = session;
  if (lastVoiceActivityTimestamp === null || now - lastVoiceActivityTimestamp < SILENCE_MS) return;
  if (now - transcriptionStartTime < MIN_RECORDING_MS) return;
  session.silenceStopSuggestionShown = true;
  recorder.log.info("[silence] Suggesting user stop recording after sustained silence", {
    thresholdMs: SILENCE_MS,
  });
  recorder.neighbours.notificationWindow?.show({ type: "should-stop-recording" });
}

/** Suggests to stop a recording that somebody may have forgotten. */
export class LongRecordingSuggestion {
  readonly #recorder: Recorder;
  readonly #isRecording: () => boolean;
  #cancel: Unsubscribe = () => {};

  constructor(recorder: Recorder, isRecording: () => boolean) {
    this.#recorder = recorder;
    this.#isRecording = isRecording;
  }

  /** In place of what was planned before. */
  schedule(delayMs: number): void {
    this.cancel();
    this.#cancel = this.#recorder.clock.after(delayMs, () => this.#suggest());
  }

  cancel(): void {
    this.#cancel();
  }

  #suggest(): void {
    const { log, neighbours } = this.#recorder;
    const { notificationWindow, getAutoStopRecordingsEnabled } = neighbours;
    // The card would take the place of the one that shows.
    const isInTheWay = notificationWindow?.isVisible() && !notificationWindow.isStacked();
    if (isInTheWay || !this.#isRecording() || getAutoStopRecordingsEnabled?.()) return;
    log.info("Warning user about long running recording");
    notificationWindow?.show({ type: "should-stop-recording" });
  }
}
