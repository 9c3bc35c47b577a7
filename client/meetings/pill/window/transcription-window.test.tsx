/*
 * Runs the whole window page in a browser against a fake host and a fake service. The tests send
 * the host's messages, act with pointer and keyboard, then look at the page and at what the host
 * was told. The host is one shared object whose record goes on from test to test, so beforeEach
 * notes how long each watched list already is and `toldHost` cuts that part off.
 */
import "@/client/testing/desktop-host";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import type { HostMessage, PageMessage } from "@/shared/bridge/channels";
import type { MeetingPrompt, PillState } from "@/shared/bridge/payloads/meetings";
import { recordingOf } from "@/shared/meetings/testing";
import { TranscriptionWindowPage } from "./transcription-window-page";

const PILL: PillState = {
  meetingPrompt: null,
  placement: { centerX: 76, bottom: 12 },
  pillVariant: "horizontal",
  visible: true,
};
const PROMPT: MeetingPrompt = {
  id: "prompt_1",
  triggerProcess: { name: "us.zoom.xos", display_name: "Zoom", logo_url: "data:,", windows_name: [] },
  isStarting: false,
  error: null,
};
const RECORDING = recordingOf("recording_1", { canvasId: "memo_1" });

const pill = page.getByRole("button", { name: "Transcript", exact: true });
/** What the host was told since the test began. */
let toldHost = <C extends PageMessage>(channel: C) => desktopHost.heard(channel);

beforeEach(() => {
  fakeService();
  desktopHost.answer("transcription-window:get-state", () => PILL);
  const before = new Map<PageMessage, number>();
  // A channel that WATCHED lacks counts from 0, which would let in messages of earlier tests; add
  // it there before asserting on it.
  const count = (channel: PageMessage) => before.get(channel) ?? 0;
  for (const channel of WATCHED) before.set(channel, desktopHost.heard(channel).length);
  toldHost = (channel) => desktopHost.heard(channel).slice(count(channel));
});

/**
 * Read when the hook runs, after the module has been evaluated, so it may stand below beforeEach.
 */
const WATCHED: readonly PageMessage[] = [
  "stop-transcription",
  "transcription-window:start-drag",
  "transcription-window:drag-move",
  "transcription-window:drag-end",
  "transcription-window:start-meeting",
  "transcription-window:dismiss-meeting",
  "transcription-window:set-ignore-mouse-events",
];

async function openRecording() {
  await openView(<TranscriptionWindowPage />, { user: { effective_transcription_language: "da" } });
  // Told after the page has opened, so the recording arrives as an event and not with the first
  // state.
  desktopHost.tell("ongoing-recording-created", RECORDING);
  await expect.element(pill).toBeVisible();
}

test("a click on the pill shows the words, which can be stopped there; a press that moves drags it", async () => {
  await openRecording();
  // A point left of the bars: the stop button comes up over them and would take the click.
  await pill.click({ position: { x: 14, y: 16 } });
  await expect.element(page.getByText("Listening…")).toBeVisible();
  expect(toldHost("transcription-window:start-drag")).toEqual([]);

  press("mousedown", 100, 100);
  // The distance is the square root of 8, about 2.83 px, which is still under the threshold of 3.
  press("mousemove", 102, 102);
  expect(toldHost("transcription-window:start-drag")).toEqual([]);
  // Exactly 3 px from the press, which is enough. The start reports 100, 100 and the move 100,
  // 103.
  press("mousemove", 100, 103);
  press("mouseup", 100, 103);
  // After the release the listeners are gone, so this one adds no second move.
  press("mousemove", 300, 300);
  expect(toldHost("transcription-window:start-drag")).toEqual([{ mouseX: 100, mouseY: 100 }]);
  expect(toldHost("transcription-window:drag-move")).toEqual([{ mouseX: 100, mouseY: 103 }]);
  expect(toldHost("transcription-window:drag-end")).toHaveLength(1);
  // The panel is still open: a drag ends without the toggle that a click would bring.
  await expect.element(page.getByText("Listening…")).toBeVisible();

  desktopHost.tell("transcription-connection-status", { source: "system", status: "unstable" });
  await expect.element(page.getByText("Connection unstable")).toBeVisible();
  // Any status but "unstable" takes the source out of the set, and with no source left the warning
  // goes.
  desktopHost.tell("transcription-connection-status", { source: "system", status: "stable" });
  await expect.element(page.getByText("Connection unstable")).not.toBeInTheDocument();

  await page.getByText("Stop", { exact: true }).click();
  expect(toldHost("stop-transcription")).toEqual([{ recordingId: "recording_1", shouldTriggerAgent: true }]);

  // Escape is heard from controls inside the pill's wrapper, so the focus has to be there first.
  (pill.element() as HTMLElement).focus();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByText("Listening…")).not.toBeInTheDocument();
});

test("this machine can be told from others before one of its windows first stops the recording", async () => {
  const machineKey = { key: "recording-machine-id" };
  // An earlier test may have left an id in the storage, which would make the check below pass by
  // itself.
  setStorageItem({ ...machineKey, value: null });
  await openRecording();
  // Polled, because the id is made in an effect of RecordingPresence, whose module loads late.
  await expect.poll(() => getStorageItem(machineKey)).toMatch(/^machine_/);
});

test("the window takes clicks over what it shows only", async () => {
  await openRecording();
  await pill.hover();
  await expect
    .poll(() => toldHost("transcription-window:set-ignore-mouse-events"))
    .toEqual([{ ignore: false }]);
  // The pill starts 50 px from the left and stands at the lower end, so this corner lies outside
  // it.
  move("mousemove", 1, 1);
  await expect
    .poll(() => toldHost("transcription-window:set-ignore-mouse-events"))
    .toEqual([{ ignore: false }, { ignore: true }]);
});

test("the question for notes starts in the usual language, by the shortcut too, and says what went wrong", async () => {
  // What the host says while it is asked is newer than its answer.
  const show = (change: Partial<MeetingPrompt>) =>
    desktopHost.tell("transcription-window:state", { ...PILL, meetingPrompt: { ...PROMPT, ...change } });
  // The prompt is told before PILL, which has none, is returned. If the older answer won, there
  // would be no button to click.
  desktopHost.answer("transcription-window:get-state", () => {
    show({});
    return PILL;
  });
  await openView(<TranscriptionWindowPage />, { user: { effective_transcription_language: "da" } });
  const start = page.getByRole("button", { name: "Start recording in a new meeting Canvas" });
  await start.click();
  const shortcut: HostMessage = "transcription-window:join-shortcut-pressed";
  // Sent on top of the click, as the host hasn't said yet that the prompt is starting; hence
  // `asked` twice below.
  desktopHost.tell(shortcut, { id: "prompt_1" });
  // Another prompt's id, which must not add a third message.
  desktopHost.tell(shortcut, { id: "prompt_0" });
  const asked = { id: "prompt_1", language: "da" };
  await expect.poll(() => toldHost("transcription-window:start-meeting")).toEqual([asked, asked]);

  show({ isStarting: true });
  await expect.element(page.getByRole("status", { name: "Starting recording" })).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Dismiss meeting prompt" })).toBeDisabled();

  // `show` builds on PROMPT each time, so `isStarting` is false again and the prompt can be
  // dismissed.
  show({ error: "Recording did not start. Try again." });
  await expect.element(page.getByRole("alert")).toHaveTextContent("Recording did not start. Try again.");
  await page.getByRole("button", { name: "Dismiss meeting prompt" }).click();
  expect(toldHost("transcription-window:dismiss-meeting")).toEqual([{ id: "prompt_1" }]);
});

test("under the pointer the pill shows a button that stops the recording, wherever on it people press", async () => {
  await openRecording();
  await pill.hover({ position: { x: 14, y: 16 } });
  // It begins at a scale of 0.4, about 9 px, and the measured box includes the scale, so the wait
  // is for the end of the growth.
  const stop = page.getByRole("button", { name: "Stop recording" });
  // It grows to its size of 22 px.
  await expect.poll(() => stop.element().getBoundingClientRect().height).toBe(22);
  // Just 3 px below its upper edge: if the button shifted when pressed, the release would miss it
  // and no click would follow.
  await stop.click({ position: { x: 11, y: 3 } });
  expect(toldHost("stop-transcription")).toHaveLength(1);
});

/**
 * Screen coordinates, since the drag handler measures by them. The events bubble from the pill to
 * the window, where its move and release listeners are.
 */
function press(type: "mousedown" | "mousemove" | "mouseup", screenX: number, screenY: number): void {
  const event = new MouseEvent(type, { bubbles: true, cancelable: true, button: 0, screenX, screenY });
  pill.element().dispatchEvent(event);
}

/**
 * Client coordinates, which tell where the pointer is within the page and not on the screen.
 */
function move(type: "mousemove", clientX: number, clientY: number): void {
  document.body.dispatchEvent(new MouseEvent(type, { bubbles: true, clientX, clientY }));
}
