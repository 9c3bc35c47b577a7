/*
 * Connects the messages of the pill's page to the window object, mostly one call for each.
 * Starting a meeting takes more steps: the prompt is claimed, the start is announced, the main
 * window is made sure of, and only then is the recording asked for there.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import type { TranscriptionWindow } from "./transcription-window";

export interface TranscriptionWindowChannelsOptions {
  readonly bridge: HostBridge;
  readonly log: Log;
  readonly window: TranscriptionWindow;
  readonly mainWindow: Pick<MainWindow, "ensureExists">;
  /**
   * Passed as an object and read at each start request; a value copied at registration would go
   * stale.
   */
  readonly recordings: { readonly ongoingRecording: RecordingData | null };
  /** A recording is about to be asked for: nothing else should offer or start one now. */
  readonly markRecordingStartRequested?: (() => void) | undefined;
}

/** What the pill's page asks for. */
export function registerTranscriptionWindowChannels(options: TranscriptionWindowChannelsOptions): void {
  const { bridge, log, window, recordings } = options;
  bridge.handle("transcription-window:get-state", () => window.getState());
  bridge.listen("transcription-window:start-meeting", async ({ id, language }) => {
    // While a recording runs the prompt isn't touched, so it can still be answered afterwards.
    // beginMeetingStart gives null for another id or a prompt that is starting already, so a
    // double click asks once.
    const prompt = recordings.ongoingRecording ? null : window.beginMeetingStart(id);
    if (!prompt) return;
    // Called before the await, so that nothing else offers a recording while the main window is
    // being made.
    options.markRecordingStartRequested?.();
    // The application comes from the prompt the host holds; the page sends only the id and the
    // language.
    const { triggerProcess } = prompt;
    // While the client works in the background there may be no page yet that could start the recording.
    await options.mainWindow.ensureExists();
    bridge.sendToPrimaryWindow("start-recording-from-pill", { id, triggerProcess, language });
  });
  // Has no effect once the prompt is starting.
  bridge.listen("transcription-window:dismiss-meeting", ({ id }) => window.dismissMeetingPrompt(id));
  bridge.listen("transcription-window:meeting-start-failed", ({ id, error }) =>
    window.failMeetingStart(id, error),
  );
  bridge.listen("transcription-window:close", () => {
    log.info("Closing transcription window");
    window.hide();
  });
  bridge.listen("transcription-window:start-drag", ({ mouseX, mouseY }) => window.startDrag(mouseX, mouseY));
  bridge.listen("transcription-window:drag-move", ({ mouseX, mouseY }) => window.dragMove(mouseX, mouseY));
  bridge.listen("transcription-window:drag-end", () => window.endDrag());
  bridge.listen("transcription-window:set-ignore-mouse-events", ({ ignore }) =>
    window.setIgnoreMouseEvents(ignore),
  );
  bridge.listen("transcription-window:navigate", ({ href }) => window.navigate(href));
}
