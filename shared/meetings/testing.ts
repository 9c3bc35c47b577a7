import type { RecordingData } from "@/shared/bridge/payloads/meetings";

/** A recording as tests need one, on a canvas of its own. */
export const recordingOf = (id: string, changes: Partial<RecordingData> = {}): RecordingData => ({
  recordingId: id,
  organizationId: "organization_1",
  canvasId: `canvas_of_${id}`,
  chatId: "chat_1",
  startTime: "2026-01-05T09:00:00.000Z",
  calendarEvent: null,
  triggerProcess: null,
  startedFromNotification: false,
  language: "en",
  ...changes,
});
