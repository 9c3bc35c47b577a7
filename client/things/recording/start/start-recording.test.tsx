/*
 * Tests the start of a recording from a button press to the message for the host, with host and
 * service faked. Start runs the operation from useStartRecording and pushes each outcome to
 * `answers`; openStart renders it and hands back the press and the messages sent since. Most tests
 * compare these with the service's requests, which shows how far a start came before it ended.
 */
import "@/client/testing/desktop-host";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { Canvas } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import { canvasQueryOptions, getCachedCanvas } from "@/client/core/queries/canvases";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import type { RecordingPermissions } from "@/shared/bridge/payloads/meetings";
import { useStartRecording } from "./use-start-recording";

/**
 * Editor rights let the start pass the canvas check, and the empty attachments make the one added
 * by a recording easy to see.
 */
const CANVAS: Canvas = {
  id: "memo_1",
  title: "Launch sync",
  type: "detailed",
  canvas_type: "default",
  current_permission_level: "editor",
  key_terms: ["Halden"],
  attachments: [],
};
/**
 * Names the route without its query, so a forced and a plain start get the same fake answer
 * function.
 */
const RECORDINGS = "POST /canvas/memo_1/recordings";
const GRANTED: RecordingPermissions = { microphone: "granted", audioCapture: "granted" };

desktopHost.answer("get-access-token", () => "token");

interface StartProps {
  readonly canvas: Canvas;
  readonly answers: boolean[];
}

function Start({ canvas, answers }: StartProps) {
  const startRecording = useStartRecording();
  // Pushes once a start has ended, so `answers` is in the order of finishing, not of pressing.
  const start = async () => void answers.push(await startRecording({ canvas, chatId: "chat_1" }));
  return (
    <button type="button" onClick={start}>
      Start
    </button>
  );
}

/** Each press of the button adds its answer. */
async function openStart(canvas: Partial<Canvas> = {}) {
  const answers: boolean[] = [];
  await openView(<Start canvas={{ ...CANVAS, ...canvas }} answers={answers} />, {
    user: { effective_transcription_language: "fi" },
  });
  // Messages heard before this view are counted here and cut off in `sent`, so those of earlier
  // tests don't mix in.
  const started = desktopHost.heard("start-transcription").length;
  return {
    answers,
    // Exact, because "Start" would otherwise match "Start new recording" in the question too.
    press: () => page.getByRole("button", { name: "Start", exact: true }).click(),
    sent: () => desktopHost.heard("start-transcription").slice(started),
  };
}

test("one recording starts, however often it is asked for, and the canvas has a transcript", async () => {
  desktopHost.answer("get-permissions-status", () => GRANTED);
  let create = (_answer: Response) => {};
  // The service's answer is held back until `create` is called, which keeps the first start under
  // way. The executor runs at once, so `create` is already the real resolver when the test needs
  // it.
  const created = new Promise<Response>((resolve) => {
    create = resolve;
  });
  const { requests } = fakeService({ [RECORDINGS]: () => created });
  // Puts the canvas in the cache, so that the new recording has one to be attached to.
  appQueryClient.setQueryData(canvasQueryOptions("memo_1").queryKey, { data: CANVAS });
  const { answers, press, sent } = await openStart();

  await press();
  // The first start must have reached the service before the second press, else the test wouldn't
  // show two starts overlapping.
  await expect.poll(() => requests).toHaveLength(1);
  await press();
  // The second press answers first: it finds a start under way and returns false without a request
  // of its own.
  await expect.poll(() => answers).toEqual([false]);
  create(Response.json({ data: { id: "recording_1" } }));

  await expect.poll(() => answers).toEqual([false, true]);
  // Neither the options nor a calendar event name a language, so the user's own "fi" is taken.
  expect(await requests[0]?.json()).toEqual({ transcription_language: "fi" });
  expect(sent()).toEqual([
    expect.objectContaining({
      recordingId: "recording_1",
      organizationId: "org_1",
      canvasId: "memo_1",
      chatId: "chat_1",
      startTime: expect.stringMatching(/^\d{4}-\d\d-\d\dT[\d:]{8}\.\d{3}(Z|[+-]\d\d:\d\d)$/),
      language: "fi",
      keyterms: ["Halden"],
      startedFromNotification: false,
    }),
  ]);
  // The attachment comes from the start itself, which writes it to the cache without reading the
  // canvas again.
  expect(getCachedCanvas("memo_1")?.attachments).toMatchObject([{ data: { type: "recording" } }]);
});

test("a refusal is told, and the next press tries again", async () => {
  desktopHost.answer("get-permissions-status", () => GRANTED);
  const service = fakeService({ [RECORDINGS]: () => refuse(500, "No room for recordings") });
  const { answers, press, sent } = await openStart();
  await press();
  await expect.element(page.getByText("No room for recordings")).toBeVisible();
  // Swaps the fake answer for the same route. The second press gets through only because a failed
  // start also clears the mark that one is under way.
  service.answers[RECORDINGS] = { data: { id: "recording_2" } };
  await press();
  await expect.poll(() => answers).toEqual([false, true]);
  expect(sent()).toMatchObject([{ recordingId: "recording_2" }]);
});

test("a recording that runs elsewhere is only ended when the user wants it", async () => {
  desktopHost.answer("get-permissions-status", () => GRANTED);
  const running = { detail: "You are already recording", code: "active_recordings_exist" };
  const { requests } = fakeService({
    // A start sends force_stop_ongoing_recordings=false at first and gets the 409, whose code
    // brings up the question. Only the confirmed retry sends true.
    [RECORDINGS]: ({ url }: Request) =>
      url.includes("force_stop_ongoing_recordings=true")
        ? Response.json({ data: { id: "recording_3" } })
        : Response.json(running, { status: 409 }),
  });
  const { answers, press, sent } = await openStart();
  const question = page.getByRole("alertdialog", { name: "Start a new recording?" });
  await press();
  await question.getByRole("button", { name: "Cancel" }).click();
  await expect.poll(() => answers).toEqual([false]);
  // Cancelling leaves the one refused request and nothing told to the host.
  expect([requests.length, sent()]).toEqual([1, []]);
  // This press begins anew: a plain request is refused once more, then the confirmed one is sent,
  // which makes three in all.
  await press();
  await question.getByRole("button", { name: "Start new recording" }).click();
  await expect.poll(() => answers).toEqual([false, true]);
  expect(sent()).toMatchObject([{ recordingId: "recording_3" }]);
});

test("while this machine records another canvas, the way there is offered", async () => {
  const { requests } = fakeService();
  const { answers, press } = await openStart();
  desktopHost.tell("ongoing-recording-created", { recordingId: "recording_4", canvasId: "memo_2" } as never);
  // The press has to wait until the client knows of the other recording, or it would start one as
  // usual.
  await expect.poll(getOngoingRecording).not.toBeNull();
  await press();
  const alert = page.getByRole("alertdialog", { name: "You are already transcribing" });
  await expect.element(alert).toBeVisible();
  // The answer is false while the alert is still open, since the operation doesn't wait for what
  // the user chooses there.
  expect([answers, requests]).toEqual([[false], []]);
  await alert.getByRole("button", { name: "Cancel" }).click();
  // The ongoing recording is held outside the view, so it is ended here; left standing, it would
  // stop the starts of later tests.
  desktopHost.tell("ongoing-recording-stopped");
  await expect.poll(getOngoingRecording).toBeNull();
});

test("who may only read a canvas records nothing there", async () => {
  const { requests } = fakeService();
  const { answers, press } = await openStart({ current_permission_level: "viewer" });
  await press();
  await expect.element(page.getByText("You do not have permission to start recording")).toBeVisible();
  // The canvas check comes before the permissions and the service, so a viewer's press sends no
  // request.
  expect([answers, requests]).toEqual([[false], []]);
});

const DENIED: RecordingPermissions = { microphone: "denied", audioCapture: "denied" };
const MICROPHONE = "Korvel needs access to your microphone";
const SYSTEM_AUDIO = "Korvel needs permission to capture system audio";

// Each row holds a name, a piece of the user agent, what the trial finds, the text shown and part
// of the settings address, or null where no button may appear. With both denied, the microphone is
// the one named.
test.each<[string, string, RecordingPermissions, string, string | null]>([
  ["both on a Mac", "Macintosh", DENIED, MICROPHONE, "Privacy_Microphone"],
  ["both on Windows", "Windows", DENIED, MICROPHONE, "ms-settings:privacy-microphone"],
  ["the sound of a Mac", "Macintosh", { ...DENIED, microphone: "granted" }, SYSTEM_AUDIO, "ScreenCapture"],
  ["the sound of Windows", "Windows", { ...DENIED, microphone: "granted" }, SYSTEM_AUDIO, null],
])("a system that denies %s says where to allow it", async (_, agent, tried, text, settings) => {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(agent);
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  const { requests } = fakeService();
  // The system tells only once somebody has tried.
  desktopHost.answer("get-permissions-status", () => ({ ...GRANTED, microphone: "unknown" }));
  // The "unknown" microphone above makes the check try for itself, and this answer then replaces
  // the whole status, including the granted system audio.
  desktopHost.answer("test-recording-permissions", () => tried);
  const { answers, press } = await openStart();

  await press();
  const dialog = page.getByRole("dialog", { name: "Unable to record audio" });
  await expect.element(dialog).toHaveTextContent(text);
  const button = dialog.getByRole("button", { name: "Open System Settings" });
  if (settings) await button.click();
  else await expect.element(button).not.toBeInTheDocument();
  // Compares only the addresses, not the other arguments of window.open; without a settings page
  // there must be no call.
  expect(open.mock.calls.map(([address]) => address)).toEqual(
    settings ? [expect.stringContaining(settings)] : [],
  );
  // The permission check runs before the recording is created, so a denial leaves nothing behind
  // on the service.
  expect([answers, requests]).toEqual([[false], []]);
});
