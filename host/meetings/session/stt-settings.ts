import { MINUTE_MS } from "@/shared/durations";

/** As where nobody chose a language: it is recognised. */
export const DEFAULT_TRANSCRIPTION_LANGUAGE = "multi";

/** After "Finalize" the last results come within some hundred milliseconds. The user's notes wait for it. */
export const STT_FINALIZE_WAIT_MS = 500;
/** A quit waits for it too. */
export const STT_CLOSE_TIMEOUT_MS = 3000;
/** The end of an utterance and that of its last word are rounded on their own. */
export const STT_UTTERANCE_END_TOLERANCE_SECONDS = 0.2;

/** Longer than recovery goes on trying, so that nothing is lost before it gives up. */
export const STT_RESEND_BUFFER_MAX_DURATION_MS = 5 * MINUTE_MS;
/** Five minutes at 48 kHz with one channel; usual captures need a third. */
export const STT_RESEND_BUFFER_MAX_BYTES = 32 * 1024 * 1024;
/** The rest is time enough to open a connection before anything is dropped. */
export const STT_BUFFER_PRESSURE_RATIO = 0.9;

/** One lost connection reports several errors. Longer, and the user would see the text stand still. */
export const STT_RECOVERY_DELAY_MS = 1000;
/** Three minutes without a network at least: a walk to another room, a train in a tunnel. */
export const STT_MAX_FAILED_RECOVERY_ATTEMPTS = 180;
/** One reconnection is nobody's concern; several in a minute are. */
export const STT_RECONNECT_WINDOW_MS = MINUTE_MS;
export const STT_UNSTABLE_RECONNECT_COUNT = 3;
export const STT_STABLE_CONNECTION_MS = 5000;

/** Words that were cut in two by the end of the last result. Much more, and known words would come once again. */
export const STT_REPLAY_MARGIN_MS = 100;
/** Ten seconds without a connection are made up for in half a second. */
export const STT_REPLAY_SPEEDUP = 20;
/** Where capturing stood still, the replay doesn't. */
export const STT_REPLAY_MAX_GAP_MS = 50;

/** The same words heard twice begin and end a little apart; spoken twice, they are further apart. */
export const STT_REPLAY_DEDUPE_TOLERANCE_MS = 300;
/** More than is said within the resend buffer. */
export const STT_PERSISTED_DEDUPE_MAX_ENTRIES = 500;
