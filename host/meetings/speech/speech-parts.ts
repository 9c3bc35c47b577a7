import type { SpeechParts } from "../session/recorder";
import { flushPendingDeepgramFinalTranscripts } from "./final-transcripts";
import { getSTTClient } from "./stt-client";

/** What a recording needs of this room, beside `TranscriptPersistenceQueue`. */
export const speechParts: SpeechParts = { getSTTClient, flushPendingDeepgramFinalTranscripts };
