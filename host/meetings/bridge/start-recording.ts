import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { TranscriptionManager } from "@/host/meetings/session/transcription-manager";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import type { MeetingPrompt, PillState, RecordingStart } from "@/shared/bridge/payloads/meetings";

/** The window whose card offers to take notes, and tells why a recording didn't start from it. */
export interface PromptWindow {
  getState(): Pick<PillState, "meetingPrompt">;
  failMeetingStart(id: string, error: string): void;
  restoreMeetingPrompt(prompt: MeetingPrompt, error: string): void;
}

export interface StartRecordingOptions {
  readonly bridge: HostBridge;
  readonly log: Log;
  readonly transcriptionManager: TranscriptionManager;
  readonly transcriptionWindow: PromptWindow;
  readonly mainWindow: Pick<MainWindow, "showMessageBox">;
}

/** Starts what a page has made a recording for. A failure reaches the pages, and the card that the start came from. */
export async function startRecording(
  { keyterms, meetingPromptId, ...recordingData }: RecordingStart,
  { bridge, log, transcriptionManager, transcriptionWindow, mainWindow }: StartRecordingOptions,
): Promise<void> {
  const { meetingPrompt } = transcriptionWindow.getState();
  const prompt = meetingPrompt?.id === meetingPromptId ? meetingPrompt : null;
  try {
    await transcriptionManager.startTranscription({ recordingData, ...(keyterms && { keyterms }) });
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    bridge.sendToAllAppWindows("transcription-error", { message });
    // The card tells it by itself.
    if (!prompt) void mainWindow.showMessageBox({ type: "error", title: "Recording error", message });
    log.info("Stopping transcription. Error occurred.", { error: message });
    await transcriptionManager.stopTranscription({
      // Another one may run, which has nothing to do with this.
      recordingId: recordingData.recordingId,
      shouldTriggerAgent: meetingPromptId === undefined,
    });
    if (prompt && !transcriptionManager.ongoingRecording) {
      transcriptionWindow.restoreMeetingPrompt(prompt, "Could not start recording. Try again.");
    }
    return;
  }
  if (meetingPromptId === undefined || transcriptionManager.ongoingRecording) return;
  transcriptionWindow.failMeetingStart(
    meetingPromptId,
    "Allow microphone and system audio access in System Settings.",
  );
}
