/*
 * Opens WindowRecordings in a browser page between a simulated desktop host and a fake service.
 * The tests set it going with host events or with the promptedStart prop, then look at the
 * requests posted, the messages sent to the host and the page's address. Host messages pile up
 * across tests, so followHost counts only those that come after it is called.
 */
import "@/client/testing/desktop-host";
import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { Canvas, Chat } from "@/api/types";
import { storeInitialMessage } from "@/client/chat/store/chat-storage";
import { stopRecordingBeforeSwitch } from "@/client/core/accounts/stop-recording-before-switch";
import { announceSessionChange } from "@/client/core/session/session-change";
import { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/window-collaboration";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { recordingOf } from "@/shared/meetings/testing";
import { WindowRecordings } from "./window-recordings";

// These answers hold for all tests here. With both permissions granted, a start from the pill gets
// past its permission check.
desktopHost.answer("get-access-token", () => "token");
desktopHost.answer("get-permissions-status", () => ({ microphone: "granted", audioCapture: "granted" }));

const CHAT: Chat = { id: "chat_1", canvas_id: "memo_1", is_shared: false };
const CANVAS: Canvas = {
  id: "memo_1",
  organization_id: "org_1",
  type: "detailed",
  canvas_type: "default",
  current_permission_level: "owner",
  default_chat: CHAT,
};
const TRIGGER = { name: "us.zoom.xos", display_name: "Zoom", logo_url: "", windows_name: [] };

/**
 * Answers passed in are spread last, so they replace a default with the same key or add a route.
 */
function serve(answers: Record<string, unknown> = {}) {
  const service = fakeService({
    "GET /canvas/memo_1": { data: CANVAS },
    "GET /chats/chat_1": { data: CHAT },
    "POST /chats/chat_1/messages": {},
    ...answers,
  });
  // Matches the end of the URL: "/messages" finds posts to whichever chat, while "/canvas/" finds
  // the creation of a canvas but not a post to /canvas/memo_1/recordings.
  const posted = (path: string) =>
    service.requests.filter(({ method, url }) => method === "POST" && url.endsWith(path));
  return { ...service, posted };
}

/** What the page has told the host on a channel since the test began. */
function followHost<C extends Parameters<typeof desktopHost.heard>[0]>(channel: C) {
  const before = desktopHost.heard(channel).length;
  return () => desktopHost.heard(channel).slice(before);
}

// Tells session listeners after each test, so a queue that is still mounted drops the stops it
// holds.
afterEach(() => {
  announceSessionChange();
});

test("a recording that the host ended gets its notes once, with what was written before it", async () => {
  const { posted } = serve();
  storeInitialMessage("chat_1", [{ type: "text", text: "Only the decisions" }]);
  // The component gets its provider by itself, so the spy sits on the prototype, where it sees
  // calls from whichever instance is used.
  const broadcasts = vi.spyOn(KorvelCollaborationProvider.prototype, "sendBroadcastMessage");
  // Stays pending until the queue reports on recording_1. It is called before followHost, so
  // whatever it sends to the host itself isn't counted in stops.
  const areNotesUnderWay = stopRecordingBeforeSwitch({ recordingId: "recording_1" });
  const stops = followHost("stop-transcription");
  const { address } = await openView(<WindowRecordings promptedStart={undefined} />, { user: {} });

  const stopped = {
    recording: recordingOf("recording_1", { canvasId: "memo_1" }),
    shouldTriggerAgent: true,
    modeOverride: "deep",
  };
  // The first event is ignored because this window doesn't own the stop, and it must not mark the
  // recording as known, or the second would be dropped too. The second is taken, and the third is
  // a duplicate of it.
  desktopHost.tell("transcription-stopped", { ...stopped, isStopOwner: false });
  desktopHost.tell("transcription-stopped", { ...stopped, isStopOwner: true });
  desktopHost.tell("transcription-stopped", { ...stopped, isStopOwner: true });

  expect(await areNotesUnderWay).toBe(true);
  const [message, ...others] = posted("/messages");
  expect(await message?.json()).toMatchObject({
    mode: "deep",
    message: {
      content: [
        { type: "text", text: "Only the decisions" },
        { type: "process_recording", recording_id: "recording_1" },
      ],
    },
  });
  expect(others).toEqual([]);
  // The pattern has no end anchor because the machine's id may follow the name. One call also
  // shows that the duplicate event caused no second broadcast.
  expect(broadcasts.mock.calls).toEqual([[expect.stringMatching(/^stop-recording:memo_1:Ana Ruiz/)]]);
  // By its id: another recording may run by now.
  expect(stops()).toEqual([
    { recordingId: "recording_1", shouldTriggerAgent: false, shouldNotifyRenderer: false },
  ]);
  await page.getByRole("button", { name: "Go to canvas" }).click();
  expect(address()).toBe("/m/memo_1?chatId=chat_1");
});

test("who records on a colleague's canvas gets notes in a chat of their own", async () => {
  const { posted } = serve({
    "GET /canvas/memo_2": { data: { ...CANVAS, id: "memo_2", default_chat: null } },
    "POST /chats": { data: { id: "chat_2", canvas_id: "memo_2", is_shared: false } },
    "POST /chats/chat_2/messages": {},
  });
  await openView(<WindowRecordings promptedStart={undefined} />, { user: {} });
  // With an empty chatId no chat is loaded. Because the recording is this machine's own,
  // useStopRecording creates chat_2 itself and posts the request for notes there.
  desktopHost.tell("transcription-stopped", {
    recording: recordingOf("recording_4", { canvasId: "memo_2", chatId: "" }),
    shouldTriggerAgent: true,
    isStopOwner: true,
  });
  await expect.poll(() => posted("/chats/chat_2/messages")).toHaveLength(1);
});

test("who signs out takes the recording along, and nobody is asked for notes", async () => {
  const { posted } = serve();
  const stops = followHost("stop-transcription");
  await openView(<WindowRecordings promptedStart={undefined} />, { user: {} });
  desktopHost.tell("ongoing-recording-created", recordingOf("recording_2", { canvasId: "memo_1" }));
  // Comes while recording_2 is still ongoing, which makes the queue's session listener send the
  // stop that is expected below.
  announceSessionChange();
  desktopHost.tell("ongoing-recording-stopped");
  await expect.poll(stops).toMatchObject([{ recordingId: "recording_2", shouldTriggerAgent: false }]);
  expect(posted("/messages")).toEqual([]);
});

test("notes that are ready open from their toast, one for each chat", async () => {
  const { address } = await openView(<WindowRecordings promptedStart={undefined} />, { user: {} });
  // Both events give the toast the id meeting-notes:chat_1, so the second replaces the first. Two
  // toasts would leave two "Open" buttons, and the locator below would be ambiguous.
  for (let count = 0; count < 2; count++) {
    desktopHost.tell("meeting-notes:show-toast", { canvasId: "memo_1", chatId: "chat_1" });
  }
  const open = page.getByRole("button", { name: "Open" });
  await open.click();
  expect(address()).toBe("/m/memo_1?chatId=chat_1");
  await expect.element(open).not.toBeInTheDocument();
});

test("a start from the pill that failed goes on with the canvas it has made", async () => {
  const RECORDINGS = "POST /canvas/memo_1/recordings";
  const { posted, answers } = serve({
    "POST /canvas/": { data: CANVAS },
    // The canvas is created, but its recording is refused. The message given here is the one the
    // pill must receive.
    [RECORDINGS]: () => refuse(409, "You are already recording"),
  });
  // The prompt's id has to match the one being started, otherwise the start returns before it
  // makes a canvas and no failure is sent.
  desktopHost.answer("transcription-window:get-state", () => ({
    meetingPrompt: { id: "prompt_1", triggerProcess: TRIGGER, isStarting: true, error: null },
    placement: { centerX: 31, bottom: 12 },
    pillVariant: "vertical",
    visible: true,
  }));
  const failures = followHost("transcription-window:meeting-start-failed");
  const starts = followHost("start-transcription");
  // Makes a new object on each call. The effect in WindowRecordings compares promptedStart by
  // identity, so passing the same object again wouldn't start a second try.
  const prompt = () => ({ id: "prompt_1", triggerProcess: TRIGGER, language: "fi" });

  const { rerender } = await openView(<WindowRecordings promptedStart={prompt()} />, { user: {} });
  await expect.poll(failures).toEqual([{ id: "prompt_1", error: "You are already recording" }]);

  answers[RECORDINGS] = { data: { id: "recording_3" } };
  await rerender(<WindowRecordings promptedStart={prompt()} />);
  await expect.poll(starts).toMatchObject([
    {
      recordingId: "recording_3",
      chatId: "chat_1",
      language: "fi",
      triggerProcess: TRIGGER,
      startedFromNotification: true,
      meetingPromptId: "prompt_1",
    },
  ]);
  // Two tries, one creation: the second found the canvas remembered for prompt_1.
  expect(posted("/canvas/")).toHaveLength(1);
});
