/*
 * Drives the recording channels the way a page does: a message is encoded, spoken by the main
 * window's page and carried by a real `HostBridge` to the registered listeners. The recordings,
 * prompt window, message box and notification card behind them are mocks, while the permission
 * checker and the Windows audio relay are real and run on the memory platform's clock. Each test
 * calls `setUp` for its own set, sends with `say`, and then checks the mocks or what `heard` finds
 * among the messages a window received.
 */
import { describe, expect, it, test, vi } from "vitest";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { absentTranscriptionManager } from "@/host/meetings/session/transcription-manager";
import { settled } from "@/host/platform/memory/memory-clock";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import type { HostMessage, PageMessage, PageMessages } from "@/shared/bridge/channels";
import type { MeetingPrompt, RecordingData } from "@/shared/bridge/payloads/meetings";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { recordingOf } from "@/shared/meetings/testing";
import { registerRecordingChannels } from "./recording-channels";
import { RecordingPermissionChecker } from "./recording-permissions";
import { WindowsAudioCaptureRelay } from "./windows-audio-capture-relay";

/**
 * The canvas matters: the collaborator test relies on this recording belonging to memo_1.
 */
const RECORDING = recordingOf("recording_1", { canvasId: "memo_1" });

/**
 * The cast is needed because only the display name of the process is filled in.
 */
const PROMPT: MeetingPrompt = {
  id: "prompt_1",
  triggerProcess: { display_name: "Meetings" } as MeetingPrompt["triggerProcess"],
  isStarting: true,
  error: null,
};

/**
 * Builds a Windows client with two app windows and fresh mocks, so that call counts such as
 * "exactly once" never carry over from another test.
 */
function setUp() {
  const platform = createMemoryPlatform({ system: "windows" });
  const open = () => {
    const window = platform.windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
    window.page.load(platform.windows.pageAddress("index.html"));
    return window;
  };
  // Both windows are opened but not shown, which leaves it to a test to decide which one the user
  // is in.
  const [main, popout] = [open(), open()];
  const log = recordingLog();
  const appWindows = { all: () => [main, popout], primary: () => main, showPrimary: async () => main.show() };
  const bridge = new HostBridge(platform.windows, appWindows, log);
  // The absent manager fills in the members that these tests don't touch. `ongoingRecording` is
  // widened from null so that a test can assign a recording to it.
  const recordings = {
    ...absentTranscriptionManager,
    ongoingRecording: null as RecordingData | null,
    startTranscription: vi.fn(async () => {}),
    stopTranscription: vi.fn(async () => {}),
    changeTranscriptionLanguage: vi.fn(async () => {}),
  };
  const transcriptionWindow = {
    // This prompt is what the card shows in every test, so a start that names prompt_1 comes from
    // the current card and one that names prompt_0 from another.
    getState: () => ({ meetingPrompt: PROMPT }),
    failMeetingStart: vi.fn(),
    restoreMeetingPrompt: vi.fn(),
  };
  const showMessageBox = vi.fn(async () => 0);
  const showCard = vi.fn();
  // The relay shares the platform's clock, so `platform.clock.advance` also moves its wait for
  // sound.
  const windowsAudio = new WindowsAudioCaptureRelay({
    getNativeWindowsAecClient: () => undefined,
    isWindows: () => true,
    logWarn() {},
    logError() {},
    captureException() {},
    clock: platform.clock,
  });
  // Registration must come before the first `say`, since this is what puts the listeners on the
  // bridge.
  registerRecordingChannels({
    bridge,
    log,
    appWindows,
    windows: platform.windows,
    mainWindow: { showMessageBox },
    transcriptionManager: recordings,
    transcriptionWindow,
    permissions: new RecordingPermissionChecker(platform, log, () => false),
    windowsAudio,
    neighbours: {
      notificationWindow: {
        // With no card visible, the only sign of a notification is a call of `showCard`.
        isVisible: () => false,
        isStacked: () => false,
        show: showCard,
        close() {},
        dismissNotificationsByType() {},
        sendEvent() {},
      },
    },
  });
  return {
    ...{ platform, recordings, transcriptionWindow, showMessageBox, showCard, windowsAudio, main, popout },
    // Waits for the listeners' pending promises after sending, so a test can check the results
    // right after `await say(...)`.
    async say<C extends PageMessage>(channel: C, payload: PageMessages[C]) {
      main.page.say(encodeMessage({ kind: "message", channel, payload }));
      await settled();
    },
    /** What the main window was told on this channel. */
    heard: (channel: HostMessage, window = main) =>
      window.page.received
        .map((text) => decodeMessage<HostToPage>(text))
        .flatMap((message) =>
          message.kind === "message" && message.channel === channel ? [message.payload] : [],
        ),
  };
}

describe("a start", () => {
  it("hands the recording and its key terms over", async () => {
    const { say, recordings } = setUp();
    await say("start-transcription", { ...RECORDING, keyterms: ["Halden"] });
    // The key terms are expected beside the recording and not inside it: `recordingData` must
    // equal `RECORDING` without a `keyterms` field.
    expect(recordings.startTranscription).toHaveBeenCalledExactlyOnceWith({
      recordingData: RECORDING,
      keyterms: ["Halden"],
    });
  });

  it("that is refused tells the user and the pages, and ends no other recording", async () => {
    const { say, recordings, heard, showMessageBox } = setUp();
    // The rejection stays in place for all later calls of this mock, not just the next one.
    recordings.startTranscription.mockRejectedValue(new Error("A recording is already in progress."));
    await say("start-transcription", RECORDING);
    expect(showMessageBox).toHaveBeenCalledExactlyOnceWith({
      type: "error",
      title: "Recording error",
      message: "A recording is already in progress.",
    });
    expect(heard("transcription-error")).toEqual([{ message: "A recording is already in progress." }]);
    // The stop names the refused recording's own id. Without it, the stop could end the recording
    // that is already in progress.
    expect(recordings.stopTranscription).toHaveBeenCalledExactlyOnceWith({
      recordingId: "recording_1",
      shouldTriggerAgent: true,
    });
  });

  it("from a meeting's card says there what is missing", async () => {
    const { say, recordings, transcriptionWindow } = setUp();
    const start = { ...RECORDING, meetingPromptId: "prompt_1" };
    await say("start-transcription", start);
    // Checked before the second start, because the mock goes on counting calls across both.
    expect(transcriptionWindow.failMeetingStart).toHaveBeenCalledExactlyOnceWith(
      "prompt_1",
      "Allow microphone and system audio access in System Settings.",
    );
    recordings.startTranscription.mockRejectedValue(new Error("No sound"));
    await say("start-transcription", start);
    // A start from a card is cleaned up without having notes written, whereas the refused start
    // without a card expects `shouldTriggerAgent` to be true.
    expect(recordings.stopTranscription).toHaveBeenCalledWith(
      expect.objectContaining({ shouldTriggerAgent: false }),
    );
    // The card gets back the same prompt together with a reason, so the user can try again from
    // there.
    expect(transcriptionWindow.restoreMeetingPrompt).toHaveBeenCalledExactlyOnceWith(
      PROMPT,
      "Could not start recording. Try again.",
    );
  });

  it("that fails once another meeting's card shows still tells the user", async () => {
    const { say, recordings, transcriptionWindow, showMessageBox } = setUp();
    recordings.startTranscription.mockRejectedValue(new Error("No sound"));
    // The card on show is prompt_1, so the failure of prompt_0 must not overwrite it and has to
    // reach the user through the message box.
    await say("start-transcription", { ...RECORDING, meetingPromptId: "prompt_0" });
    expect(showMessageBox).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ message: "No sound" }));
    expect(transcriptionWindow.restoreMeetingPrompt).not.toHaveBeenCalled();
  });
});

test("a colleague stops the recording of their own canvas only", async () => {
  const { say, recordings, heard } = setUp();
  recordings.ongoingRecording = RECORDING;
  const stop = { canvasId: "memo_2", userName: "Mira Halden", isTakeover: false };
  // The ongoing recording is on memo_1, so a stop for memo_2 must be dropped before it reaches the
  // manager.
  await say("collab-stop-recording-received", stop);
  expect(recordings.stopTranscription).not.toHaveBeenCalled();
  await say("collab-stop-recording-received", { ...stop, canvasId: "memo_1" });
  // "Exactly once" also proves that the stop for memo_2 added no call. The last check in this test
  // has to use the latest call instead, since by then there are two.
  expect(recordings.stopTranscription).toHaveBeenCalledExactlyOnceWith({
    canvasId: "memo_1",
    shouldTriggerAgent: false,
    shouldNotifyRenderer: false,
  });
  // A single entry shows that the ignored stop wasn't passed on to the pages either.
  expect(heard("collab-stop-recording-received")).toEqual([{ ...stop, canvasId: "memo_1" }]);
  // Else the meeting would be left without any.
  await say("collab-stop-recording-received", { ...stop, canvasId: "memo_1", needsNotes: true });
  expect(recordings.stopTranscription).toHaveBeenLastCalledWith({
    canvasId: "memo_1",
    shouldTriggerAgent: true,
    shouldNotifyRenderer: true,
  });
});

test("lost sound ends a recording and says so, but not when nothing is recorded", async () => {
  const { say, recordings, heard, windowsAudio, showMessageBox } = setUp();
  // Nothing is being captured yet, so the relay turns the error down and the recordings are left
  // alone.
  await say("windows-audio-capture-error", { error: "No system audio track found from display capture" });
  expect(recordings.stopTranscription).not.toHaveBeenCalled();
  // From here on a capture runs, and the very same message now ends the recording.
  await windowsAudio.captureAudio(() => {});
  await say("windows-audio-capture-error", { error: "No system audio track found from display capture" });
  expect(recordings.stopTranscription).toHaveBeenCalledExactlyOnceWith({ shouldTriggerAgent: false });
  expect(heard("transcription-error")).toHaveLength(1);
  expect(showMessageBox).toHaveBeenCalledOnce();
});

test("a recording whose page sends no sound ends, and says so", async () => {
  const { say, platform, recordings, windowsAudio, showMessageBox } = setUp();
  await windowsAudio.captureAudio(() => {});
  const chunk = { chunk: new Uint8Array(2), sampleRate: 16_000, channelsCount: 1, source: "system" } as const;
  // Five pieces 30 seconds apart make 150 seconds, longer than the 120 seconds of silence that end
  // the recording below. The loop therefore passes only if each chunk starts the wait again.
  for (let piece = 0; piece < 5; piece++) {
    await platform.clock.advance(30_000);
    await say("windows-audio-capture-chunk", chunk);
  }
  expect(recordings.stopTranscription).not.toHaveBeenCalled();
  // No chunk follows the last one, so this whole advance counts as silence.
  await platform.clock.advance(120_000);
  expect(recordings.stopTranscription).toHaveBeenCalledExactlyOnceWith({ shouldTriggerAgent: false });
  expect(showMessageBox).toHaveBeenCalledOnce();
});

test("a language that can't be changed to is told to the user", async () => {
  const { say, recordings, showMessageBox } = setUp();
  // The mock resolves by default, which covers the change that works and must stay quiet.
  await say("change-transcription-language", { language: "de" });
  expect(showMessageBox).not.toHaveBeenCalled();
  recordings.changeTranscriptionLanguage.mockRejectedValue(new Error("offline"));
  await say("change-transcription-language", { language: "sv" });
  // The box shows a fixed text, and the "offline" of the error doesn't appear in it.
  expect(showMessageBox).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      message: "An error occurred while changing the transcription language. Please try again",
    }),
  );
});

test("word of ready notes goes to the window that the user is in, else onto a card", async () => {
  const { say, main, popout, heard, showCard } = setUp();
  const notes = { canvasId: "memo_1", chatId: "chat_1" };
  // Showing the popout makes it the focused window. The main window was never shown, so after the
  // later `hide` neither has the focus.
  popout.show();
  await say("meeting-notes:ready", notes);
  expect(heard("meeting-notes:show-toast", popout)).toEqual([notes]);
  expect(heard("meeting-notes:show-toast", main)).toEqual([]);
  popout.hide();
  await say("meeting-notes:ready", notes);
  // One call in total means that the first message, which went to the popout, showed no card as
  // well.
  expect(showCard).toHaveBeenCalledExactlyOnceWith({ type: "meeting-notes-ready", ...notes });
});
