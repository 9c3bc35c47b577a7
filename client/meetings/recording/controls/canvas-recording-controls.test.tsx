/*
 * Runs the recording controls in a browser against a fake service and a fake desktop host, and
 * checks what leaves the page: requests to the service, messages to the host and messages
 * broadcast to the canvas's collaborators. The recorder is handed in by the test, while the host's
 * ongoing recording is announced through desktopHost, so a test that needs both must keep them in
 * agreement. Hooks before each test start the broadcast list and the host count afresh, and
 * openControls seeds the canvas before it renders anything.
 */
import "@/client/testing/desktop-host";
import { getDefaultStore } from "jotai";
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { Canvas, Chat } from "@/api/types";
import { seedCanvasState } from "@/client/chat/store/canvas-states";
import { featuresConfigAtom } from "@/client/core/features/features-store";
import { announceSessionChange } from "@/client/core/session/session-change";
import { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/window-collaboration";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { CanvasRecordingControls } from "./canvas-recording-controls";
import type { CanvasRecorder } from "./use-canvas-recorder";

desktopHost.answer("get-access-token", () => "token");
desktopHost.answer("get-permissions-status", () => ({ microphone: "granted", audioCapture: "granted" }));

const CHAT: Chat = { id: "chat_1", canvas_id: "memo_1", is_shared: false };
const CANVAS: Canvas = {
  id: "memo_1",
  organization_id: "org_1",
  type: "detailed",
  canvas_type: "default",
  current_permission_level: "editor",
};
const RECORDINGS = "POST /canvas/memo_1/recordings";
/**
 * Nobody records on the canvas, so the controls offer to start unless a test has also announced a
 * recording to the host.
 */
const NOBODY: CanvasRecorder = { recordingHere: null, person: undefined, shown: undefined };

const ben = {
  clientId: 7,
  id: "ben",
  name: "Ben Okafor",
  color: "#bbf7d0",
  isRecordingSince: "2027-01-01T09:00:00.000Z",
  isRecordingWithLanguage: "en",
};
/**
 * A colleague records on another machine: recordingHere stays null, so stopping goes by broadcast
 * and not through the host.
 */
const BEN: CanvasRecorder = { recordingHere: null, person: ben, shown: ben };

const recordingOn = (canvasId: string): RecordingData => ({
  recordingId: "recording_1",
  organizationId: "org_1",
  canvasId,
  chatId: "chat_1",
  startTime: new Date().toISOString(),
  calendarEvent: null,
  triggerProcess: null,
  startedFromNotification: false,
  language: "en",
});

let broadcasts: string[] = [];
let toldHost: () => string[] = () => [];

beforeEach(() => {
  broadcasts = [];
  vi.spyOn(KorvelCollaborationProvider.prototype, "sendBroadcastMessage").mockImplementation((text) => {
    // Keeps the first four fields between colons, so whatever a message carries after them plays
    // no part in the comparisons.
    broadcasts.push(text.split(":").slice(0, 4).join(":"));
  });
  const channels = ["start-transcription", "stop-transcription", "change-transcription-language"] as const;
  // What the host heard adds up over the tests, so each channel's length is noted here and
  // toldHost skips that many. With two starts heard earlier, slice(2) leaves only this test's own.
  const counts = channels.map((channel) => desktopHost.heard(channel).length);
  // Groups by channel in the order of the list above, not by time: a language change followed by a
  // stop still reads as stop first.
  toldHost = () =>
    channels.flatMap((channel, index) =>
      desktopHost
        .heard(channel)
        .slice(counts[index])
        .map(() => channel),
    );
});

afterEach(() => {
  // Ends what a test announced with "ongoing-recording-created", so that the next one doesn't
  // begin with a recording on this machine.
  desktopHost.tell("ongoing-recording-stopped");
  announceSessionChange();
});

async function openControls(
  recorder: CanvasRecorder,
  canvas: Partial<Canvas> = {},
  onOpenTranscript = () => {},
) {
  // The canvas and its chat have to be in the store before the view renders.
  seedCanvasState(CANVAS, CHAT);
  const view = await openView(
    <CanvasRecordingControls
      canvas={{ ...CANVAS, ...canvas }}
      recorder={recorder}
      chatId="chat_1"
      onOpenTranscript={onOpenTranscript}
    />,
    { user: { effective_transcription_language: "en" }, features: {} },
  );
  const store = getDefaultStore();
  const { snapshot, ...state } = store.get(featuresConfigAtom);
  const transcriptionLanguages = [
    { code: "en", name: "English", description: null },
    { code: "fi", name: "Finnish", description: null },
  ];
  // Replaces only the list of languages and keeps the rest of the features. The menu items that
  // chooseLanguage clicks are found by these names.
  store.set(featuresConfigAtom, { ...state, snapshot: { ...snapshot, transcriptionLanguages } });
  return view;
}

/** Documents are opened too, for the others in them. */
const askedFor = (service: ReturnType<typeof fakeService>) =>
  service.asked().filter((request) => !request.includes("/websockets/"));

const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

/**
 * The items exist only while the menu is open, so the button has to be pressed first.
 */
async function chooseLanguage(name: string) {
  await press("Pick transcription language");
  await page.getByRole("menuitemradio", { name }).click();
}

test("a recording elsewhere ends only when the user says so", async () => {
  // The service refuses a plain start with 409 and accepts the one whose address ends in "=true",
  // which is the forced start that follows the user's confirmation.
  const service = fakeService({
    [RECORDINGS]: ({ url }: Request) =>
      url.endsWith("=true")
        ? Response.json({ data: { id: "recording_2" } })
        : Response.json({ detail: "Already recording", code: "active_recordings_exist" }, { status: 409 }),
  });
  // An attachment of type "recording" is what turns the button's label from "Take notes" into
  // "Resume".
  await openControls(NOBODY, { attachments: [{ id: "a", data: { type: "recording" } }] });
  await press("Resume");
  await expect.element(page.getByText("Start a new recording?")).toBeVisible();
  // Checked while the question is open: one request so far, so nothing was forced before the user
  // agreed.
  expect(askedFor(service)).toEqual([RECORDINGS]);
  await press("Start new recording");
  await expect.poll(toldHost).toEqual(["start-transcription"]);
});

test.each([
  ["Take notes", () => press("Take notes")],
  ["another language", () => chooseLanguage("Finnish")],
])("while this machine records another canvas, %s leads there", async (_, begin) => {
  const service = fakeService();
  // The recording is on memo_2 and the controls show memo_1, so the recorder has no recordingHere
  // although this machine is busy. The button and the language menu must both end in the same
  // alert.
  desktopHost.tell("ongoing-recording-created", recordingOn("memo_2"));
  const { address } = await openControls(NOBODY);
  await begin();
  await expect.element(page.getByText("You are already transcribing")).toBeVisible();
  await press("Go to canvas");
  await expect.poll(address).toBe("/m/memo_2");
  // Neither the service nor the host hears anything: the alert comes before any attempt to start.
  expect([askedFor(service), toldHost()]).toEqual([[], []]);
});

test("another language takes a colleague's recording over, once this one has started", async () => {
  // No answer is set for the recordings request yet, so the first choice of Finnish fails. The
  // colleague must not be told to stop for a recording that never began.
  const service = fakeService();
  await openControls(BEN);
  await chooseLanguage("Finnish");
  await expect.element(page.getByText("Refused")).toBeVisible();
  expect(broadcasts).toEqual([]);

  service.answers[RECORDINGS] = { data: { id: "recording_2" } };
  // The same choice counts as a change again only because the failed start put the language back
  // to English; otherwise it would be ignored as already chosen.
  await chooseLanguage("Finnish");
  await expect.poll(() => broadcasts).toEqual([`stop-recording:memo_1:${ana.full_name}:takeover`]);
  expect(toldHost()).toEqual(["start-transcription"]);
});

test("one's own language takes over a recording that went on in another before the page came", async () => {
  fakeService({ [RECORDINGS]: { data: { id: "recording_2" } } });
  // The user's own language is English, but the colleague already records in Finnish when the
  // controls mount. The menu has to begin at Finnish, or choosing English would look like no
  // change and start nothing.
  const person = { ...ben, isRecordingWithLanguage: "fi" };
  await openControls({ recordingHere: null, person, shown: person });
  await chooseLanguage("English");
  await expect.poll(toldHost).toEqual(["start-transcription"]);
});

test("a colleague's recording is asked to stop as often as it takes, and its notes are written once", async () => {
  const service = fakeService({ "POST /chats/chat_1/messages": {} });
  // On another canvas: it goes on.
  desktopHost.tell("ongoing-recording-created", recordingOn("memo_2"));
  await openControls(BEN);
  await press("Stop recording");
  // The start time is the same as at the first press, so the broadcast goes out again but the
  // notes aren't requested again: two broadcasts, one message.
  await press("Stop recording");
  await expect.poll(() => broadcasts).toHaveLength(2);
  await expect.poll(() => askedFor(service)).toEqual(["POST /chats/chat_1/messages"]);
  // The recording on memo_2 isn't the one being stopped, so the host must hear nothing.
  expect(toldHost()).toEqual([]);
});

test("this machine's recording changes its language and stops through the host", async () => {
  fakeService({ "POST /chats/chat_1/messages": {} });
  const recordingHere = recordingOn("memo_1");
  desktopHost.tell("ongoing-recording-created", recordingHere);
  // Here the recorder and the host describe the same recording on memo_1, which sends both actions
  // to the host instead of to the service or the collaborators.
  await openControls({ recordingHere, person: undefined, shown: { id: "ana", name: "Ana Ruiz" } });
  await chooseLanguage("Finnish");
  await expect.poll(toldHost).toEqual(["change-transcription-language"]);
  await press("Stop recording");
  // The stop came last but is listed first, because toldHost sorts by channel.
  await expect.poll(toldHost).toEqual(["stop-transcription", "change-transcription-language"]);
  expect(desktopHost.heard("stop-transcription").at(-1)).toMatchObject({ recordingId: "recording_1" });
});

test("a click that opens the transcript lets no card come over it", async () => {
  fakeService();
  const onOpenTranscript = vi.fn();
  await openControls(BEN, {}, onOpenTranscript);
  const opener = page.getByRole("button", { name: "Open transcript" });
  await expect.element(opener).toBeVisible();
  // Only the timeouts are faked. requestAnimationFrame stays real, so the wait for a frame below
  // can still finish.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  await opener.click();
  // Well past the 200 ms after which a resting pointer opens the card, so a card that was still
  // due would be open by now.
  vi.advanceTimersByTime(1000);
  await new Promise(requestAnimationFrame);
  expect(onOpenTranscript).toHaveBeenCalledOnce();
  expect(opener.element()).not.toHaveAttribute("data-popup-open");
});

test("who may only read a canvas sees the recording, and can't end it", async () => {
  // Being a viewer takes away the stop button and disables the language menu, but the transcript
  // can still be opened.
  await openControls(BEN, { current_permission_level: "viewer" });
  await expect.element(page.getByRole("button", { name: "Open transcript" })).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Stop recording" })).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: "Pick transcription language" })).toBeDisabled();
});
