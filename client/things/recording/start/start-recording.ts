import { getDefaultStore } from "jotai";
import { DateTime } from "luxon";
import type { Canvas, CurrentUser, Recording } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { canRecordInCanvas } from "@/client/core/canvas/canvas-type";
import { isDesktopApp } from "@/client/core/device/device";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import { upsertCachedCanvasAttachment } from "@/client/core/queries/canvas-attachments";
import { sessionAtom } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { RecordingData, RecordingStart } from "@/shared/bridge/payloads/meetings";

export interface StartRecordingOptions {
  readonly triggerProcess?: RecordingData["triggerProcess"] | undefined;
  /** Whose assistant writes the notes. Who has none on the canvas gets one when the recording ends. */
  readonly chatId: string | undefined;
  readonly canvas: Canvas;
  /** The user's other recordings end. Else the service refuses this one with "active_recordings_exist". */
  readonly forceStopOngoingRecordings?: boolean | undefined;
  readonly startedFromNotification?: boolean | undefined;
  readonly language?: string | null | undefined;
  /** The question on the pill that was answered with this recording. */
  readonly meetingPromptId?: string | undefined;
}

/** One for the window: whoever asks while a start is under way means the same meeting. */
let isStarting = false;

/** Has the host record this machine's sound for a canvas. True once it was told to; failures are thrown. */
export async function startRecording(
  options: StartRecordingOptions,
  checkPermissions: () => Promise<boolean>,
): Promise<boolean> {
  const { user } = getDefaultStore().get(sessionAtom);
  if (isStarting || getOngoingRecording() || !user || !isDesktopApp()) return false;
  if (!canRecordInCanvas(options.canvas)) {
    showErrorToast("You do not have permission to start recording on this canvas");
    return false;
  }
  isStarting = true;
  try {
    // The host holds back its own prompts for the meeting.
    appBridge.send("recording-start-requested");
    if (!(await checkPermissions())) return false;
    const language = chooseLanguage(options, user);
    const recording = await createRecording(options, language);
    appBridge.send("start-transcription", describeRecording(options, { recording, language, user }));
    return true;
  } finally {
    isStarting = false;
  }
}

function chooseLanguage({ language, canvas }: StartRecordingOptions, user: CurrentUser): string | null {
  const ofMeeting = canvas.calendar_event?.user_preferences?.transcription_language;
  return language ?? ofMeeting ?? user.effective_transcription_language ?? null;
}

async function createRecording(
  { canvas, forceStopOngoingRecordings = false }: StartRecordingOptions,
  language: string | null,
): Promise<Recording> {
  const { data: answer, error } = await apiClient.POST("/canvas/{canvas_id}/recordings", {
    params: {
      path: { canvas_id: canvas.id },
      query: { force_stop_ongoing_recordings: forceStopOngoingRecordings },
    },
    body: { transcription_language: language },
  });
  if (error) throw error;
  const recording = answer.data;
  // The canvas has a transcript from now on. Its next answer brings the attachment's own record.
  upsertCachedCanvasAttachment(appQueryClient, canvas.id, {
    id: recording.id,
    data: { type: "recording", recording },
  });
  return recording;
}

interface NewRecording {
  readonly recording: Recording;
  readonly language: string | null;
  readonly user: CurrentUser;
}

function describeRecording(
  {
    canvas,
    chatId = "",
    triggerProcess = null,
    startedFromNotification = false,
    meetingPromptId,
  }: StartRecordingOptions,
  { recording, language, user }: NewRecording,
): RecordingStart {
  return {
    recordingId: recording.id,
    organizationId: user.organization_id ?? "",
    canvasId: canvas.id,
    chatId,
    startTime: DateTime.now().toISO(),
    calendarEvent: canvas.calendar_event ?? null,
    triggerProcess,
    startedFromNotification,
    language,
    keyterms: canvas.key_terms,
    meetingPromptId,
  };
}
