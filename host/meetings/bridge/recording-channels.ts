/*
 * Connects what pages send about recordings to the manager, the permission checker and the Windows
 * audio relay, and sends outcomes back to the windows. Requests that need an answer go through
 * `bridge.handle`, while plain messages go through `bridge.listen`, often returning the promise of
 * the work they start. Failures of a language change or of the sound capture end in the same
 * message box. The registered functions hold no state of their own: whether a recording runs is
 * read from the manager each time.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { RecordingNeighbours } from "@/host/meetings/session/recording-neighbours";
import type { TranscriptionManager } from "@/host/meetings/session/transcription-manager";
import type { Windows } from "@/host/platform/window";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import type { CollaboratorStop } from "@/shared/bridge/payloads/meetings";
import type { RecordingPermissionChecker } from "./recording-permissions";
import { type PromptWindow, startRecording } from "./start-recording";
import type { WindowsAudioCaptureRelay } from "./windows-audio-capture-relay";

export interface RecordingChannelsOptions {
  readonly bridge: HostBridge;
  readonly log: Log;
  readonly windows: Pick<Windows, "focused">;
  readonly appWindows: Pick<AppWindowRegistry, "all">;
  readonly mainWindow: Pick<MainWindow, "showMessageBox">;
  readonly transcriptionManager: TranscriptionManager;
  readonly transcriptionWindow: PromptWindow;
  readonly permissions: RecordingPermissionChecker;
  readonly windowsAudio: WindowsAudioCaptureRelay;
  readonly neighbours: RecordingNeighbours;
}

/** What pages ask of recordings and tell about them. */
export function registerRecordingChannels(options: RecordingChannelsOptions): void {
  registerRecordingRequests(options);
  registerWindowsAudio(options);
  const { bridge, log, transcriptionManager: recordings, neighbours } = options;

  // Without meeting detection the message has no effect.
  bridge.listen("recording-start-requested", () =>
    neighbours.meetingDetection?.markRecordingStartRequested(),
  );
  bridge.listen("start-transcription", (start) => startRecording(start, options));
  bridge.listen("stop-transcription", (stop) => {
    log.info("Stopping transcription. Event received.");
    return recordings.stopTranscription(stop);
  });
  bridge.listen("collab-stop-recording-received", (stop) => stopForCollaborator(stop, options));
  // The error is caught here, so a failed change reaches the user as a message box and doesn't
  // reject the listener.
  bridge.listen("change-transcription-language", async ({ language }) => {
    try {
      await recordings.changeTranscriptionLanguage(language);
    } catch {
      // The log has the reason already.
      showRecordingError(
        options,
        "An error occurred while changing the transcription language. Please try again",
      );
    }
  });

  bridge.listen("navigate-to-recording-canvas", (target) => {
    log.info("Navigating to recording canvas from transcription window");
    return bridge.showPrimaryWindowAndSend("navigate-to-canvas", target);
  });
  bridge.listen("meeting-notes:ready", ({ canvasId, chatId }) => {
    // The focused window may be none of the app windows, or there may be no focus at all. Neither
    // matches in the list, and the notes are then announced on a card.
    const focused = options.appWindows.all().find((window) => window === options.windows.focused());
    if (focused) bridge.sendToWindow(focused, "meeting-notes:show-toast", { canvasId, chatId });
    else neighbours.notificationWindow?.show({ type: "meeting-notes-ready", canvasId, chatId });
  });
}

function registerRecordingRequests({
  bridge,
  transcriptionManager,
  permissions,
}: RecordingChannelsOptions): void {
  // Read inside the function, so each request gets the recording of that moment and not the one at
  // registration.
  bridge.handle("get-ongoing-recording", () => transcriptionManager.ongoingRecording);
  bridge.handle("is-transcription-available", () => transcriptionManager.isTranscriptionAvailable());
  bridge.handle("get-permissions-status", () => permissions.getRecordingPermissions());
  bridge.handle("test-recording-permissions", () => permissions.testRecordingPermissions());
  bridge.handle("request-audio-capture-permission", () => permissions.requestAudioCapturePermission());
  bridge.handle("request-microphone-permission", () => permissions.requestMicrophonePermission());
}

function registerWindowsAudio(options: RecordingChannelsOptions): void {
  const { bridge, log, transcriptionManager, windowsAudio } = options;
  bridge.listen("windows-audio-capture-chunk", (chunk) => windowsAudio.handleCaptureChunk(chunk));
  bridge.listen("windows-audio-output-state", (state) => windowsAudio.handleOutputState(state));
  // Shared by errors that a page reports and by the relay's own finding that sound is lost, so
  // both end a recording in the same way.
  const endWithoutSound = (error: string) => {
    // The relay decides whether the error counts. When it returns false, no window is told, no box
    // appears and no recording is stopped.
    if (!windowsAudio.handleCaptureError(error)) return;
    bridge.sendToAllAppWindows("transcription-error", { message: error });
    log.info("Stopping transcription. Windows audio capture error occurred.");
    showRecordingError(
      options,
      "Your recording stopped because of an error. Please check your connection and try again.",
    );
    // No canvas or recording id is given, so the stop isn't tied to a particular recording, and no
    // notes are asked for.
    return transcriptionManager.stopTranscription({ shouldTriggerAgent: false });
  };
  bridge.listen("windows-audio-capture-error", ({ error }) => endWithoutSound(error));
  windowsAudio.onLostSound(() => void endWithoutSound("No sound could be recorded"));
}

/** The colleague's own page has the notes written unless it can't, and this machine's pages say who did it. */
async function stopForCollaborator(
  stop: CollaboratorStop,
  { bridge, log, transcriptionManager }: RecordingChannelsOptions,
): Promise<void> {
  // A stop that leaves `needsNotes` out counts as one whose notes are taken care of elsewhere.
  const { canvasId, needsNotes = false } = stop;
  const ongoing = transcriptionManager.ongoingRecording;
  // Only a known mismatch is ignored: with memo_1 being recorded, a stop for memo_2 ends here. A
  // stop without a canvas, or one that comes while nothing is recorded, still goes through.
  if (canvasId && ongoing && ongoing.canvasId !== canvasId) return;
  log.info("Stopping transcription. Collab stop received.");
  // Both flags follow `needsNotes`: when this machine has to have the notes written, its renderer
  // must hear of the stop too.
  await transcriptionManager.stopTranscription({
    canvasId,
    shouldTriggerAgent: needsNotes,
    shouldNotifyRenderer: needsNotes,
  });
  // Sent after the stop has finished, so pages don't hear of a colleague's stop that failed.
  bridge.sendToAllAppWindows("collab-stop-recording-received", stop);
}

/**
 * The box isn't awaited. Otherwise a caller such as `endWithoutSound` would keep recording until
 * the user had closed it.
 */
function showRecordingError({ mainWindow }: RecordingChannelsOptions, message: string): void {
  void mainWindow.showMessageBox({ type: "error", title: "Recording error", message });
}
