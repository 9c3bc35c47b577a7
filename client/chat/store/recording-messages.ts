/*
 * Builds the user message that asks for a recording to be processed, recognises such messages in
 * the transcript and words the label shown for them. Recognition accepts both the attachment built
 * here and the fixed texts.
 */
import { DateTime } from "luxon";
import { type ChatMessage, newMessageId } from "./chat-message";

/** Texts that stood for the end of a recording before it had an attachment of its own. */
const RECORDING_STOPPED_TEXTS: readonly string[] = [
  "A recording has been stopped.",
  "Recording has stopped. Please process and analyze the recorded content.",
];

interface TranscriptRow {
  readonly role: string;
  readonly block: { readonly type: string; readonly text?: string; readonly attachment?: { type: string } };
}

/** Asks the assistant to work through what was recorded. */
export function buildProcessRecordingMessage(recordingId?: string): ChatMessage {
  // Without an id, or with an empty one, the field is left out altogether.
  const recording = recordingId ? { recording_id: recordingId } : {};
  return {
    id: newMessageId(),
    role: "user",
    created_at: new Date().toISOString(),
    content: [{ type: "attachment", attachment: { type: "process_recording", ...recording } }],
  };
}

export function isRecordingStoppedItem({ role, block }: TranscriptRow): boolean {
  if (role !== "user") return false;
  // The whole text must match, so a message that merely quotes one of the sentences stays an
  // ordinary one.
  if (block.type === "text") return RECORDING_STOPPED_TEXTS.includes(block.text ?? "");
  return block.type === "attachment" && block.attachment?.type === "process_recording";
}

/** "Recording stopped today at 14:05 by Ana Ruiz" */
export function formatRecordingStoppedLabel(
  isoTime: string,
  use24HourClock: boolean,
  byName?: string | null,
  now: DateTime = DateTime.now(),
): string {
  const date = DateTime.fromISO(isoTime);
  const by = byName ? ` by ${byName}` : "";
  // An unreadable time drops the day and hour but keeps the name.
  if (!date.isValid) return `Recording stopped${by}`;
  const time = use24HourClock ? date.toFormat("HH:mm") : date.toLocaleString(DateTime.TIME_SIMPLE);
  return `Recording stopped ${dayPart(date, now)} at ${time}${by}`;
}

function dayPart(date: DateTime, now: DateTime): string {
  // Calendar days count, not hours: 23:50 seen at 00:10 is already "on" a date.
  if (date.hasSame(now, "day")) return "today";
  return `on ${date.toFormat(date.hasSame(now, "year") ? "MMM d" : "MMM d, yyyy")}`;
}
