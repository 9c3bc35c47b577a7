/*
 * Tests how spoken sentences become notes, and how a chat turn processes a recording. The first
 * two tests call the note functions directly. The others drive a running service through its API
 * as a user would, follow the chat with a listener, and then look at the turn's end, the
 * notifications and the canvas. All of them share one service, so each recording test makes a
 * canvas of its own.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { TranscriptSegment } from "@/api/types";
import { notifications } from "../records/notifications";
import { startTestService, type TestService } from "../testing";
import { type ChatListener, listenToChat } from "./chat-listener";
import { notesText, takeNotes } from "./meeting-notes";

let service: TestService;
/**
 * Kept outside its test so that it is also left when an expectation there fails.
 */
let window: ChatListener | undefined;

beforeAll(async () => {
  service = await startTestService();
  service.trialDesk.change({ assistant_speed: 1000 });
});
afterAll(async () => {
  window?.leave();
  await service.stop();
});

test("notes tell decisions, tasks and questions apart, and spoken words are no markup", () => {
  const notes = takeNotes([
    "The importer reads every file that we have tried. Then let them start a week later.",
    "Agreed. I'll write to <user:user_ana/Ana> this afternoon.",
    "Who could do it on *weekends*?",
  ]);
  expect(notesText(notes)).toBe(`- The importer reads every file that we have tried.

### Decisions

- Then let them start a week later.

### Next steps

- [ ] I'll write to user:user\\_ana/Ana this afternoon.

### Open questions

- Who could do it on \\*weekends\\*?`);
});

test("notes of a short talk leave out nothing that says something, and repeat nothing", () => {
  // The second sentence differs from the first only in case and full stop, which the comparison
  // ignores. “Yes thanks.” is too short, and “The line is ready.” has just the four words needed.
  const said = [
    "We meet on Monday at noon.",
    "We meet on monday at noon",
    "Yes thanks.",
    "The line is ready.",
  ];
  expect(takeNotes(said).points).toEqual(["We meet on Monday at noon.", "The line is ready."]);
  // Each of these has eleven words. Nine sentences of eight words or more are enough to fill the
  // six places, so the shorter ones about noon drop out.
  const long = Array.from(
    { length: 9 },
    (_, day) => `On day ${day} the importer read every file of all customers.`,
  );
  expect(takeNotes([...said, ...long]).points.join()).not.toContain("noon");
});

test("a recording in which nothing was heard has no notes that could be ready", async () => {
  const leila = service.as("user_leila");
  const { data } = await leila.POST("/canvas/", { body: { title: "Silence" } });
  const { id: canvas_id = "", default_chat } = data?.data ?? {};
  const chat_id = default_chat?.id ?? "";
  const begun = await leila.POST("/canvas/{canvas_id}/recordings", {
    params: { path: { canvas_id } },
    body: {},
  });
  const recording_id = begun.data?.data.id ?? "";
  await leila.POST("/recordings/{recording_id}/stop", { params: { path: { recording_id } } });
  const listener = listenToChat(service, "user_leila", chat_id);
  // The history is awaited before the message is posted, so that the turn's end read below belongs
  // to that message.
  await listener.next("history_end");
  await leila.POST("/chats/{chat_id}/messages", {
    params: { path: { chat_id } },
    body: { message: { content: [{ type: "process_recording", recording_id }] } },
  });
  // The end lacks the mark of a finished recording, which the next test expects after a meeting
  // with words.
  expect(await listener.next("turn_end")).toEqual({});
  listener.leave();
  expect(
    notifications(service.store)
      .list("user_leila")
      .map(({ type }) => type),
  ).not.toContain("meeting.notes.ready");
});

test("notes wait for the last words of a meeting, and cover it whole after a change of the language", async () => {
  const ben = service.as("user_ben");
  const { data } = await ben.POST("/canvas/", { body: { title: "Weekly" } });
  const { id: canvas_id = "", default_chat } = data?.data ?? {};
  const chat_id = default_chat?.id ?? "";
  const start = async () => {
    const begun = await ben.POST("/canvas/{canvas_id}/recordings", {
      params: { path: { canvas_id } },
      body: {},
    });
    return begun.data?.data.id ?? "";
  };
  const say = (recording_id: string, text: string) => {
    const time = new Date().toISOString();
    const heard = { confidence: 1, language: "en", speaker: 0, wordsCount: 6, source: "microphone" } as const;
    const body: TranscriptSegment[] = [{ ...heard, text, start_time: time, end_time: time }];
    return ben.POST("/recordings/{recording_id}/transcript_items", {
      params: { path: { recording_id } },
      body,
    });
  };
  const stop = (recording_id: string) =>
    ben.POST("/recordings/{recording_id}/stop", { params: { path: { recording_id } } });

  // This recording is complete before the second begins, and the message below names only the
  // second. Its decision must still appear in the notes.
  const first = await start();
  await say(first, "We decided on the fourteenth of March.");
  await stop(first);
  const second = await start();
  window = listenToChat(service, "user_ben", chat_id);
  await window.next("history_end");
  const attachment = { type: "process_recording", recording_id: second } as const;
  await ben.POST("/chats/{chat_id}/messages", {
    params: { path: { chat_id } },
    body: { message: { content: [attachment] } },
  });
  // Reads one status after another until the turn says that it waits. Stopping the recording
  // earlier would leave that wait untested.
  while ((await window.next("chat_status")).waiting_on?.label !== "Waiting for the last words");
  await stop(second);
  // Sent after the stop on purpose: words that arrive this late must still get into the notes.
  await say(second, "I'll tell everybody about it tomorrow.");

  expect(await window.next("turn_end")).toEqual({ recording_processing_finished: true });
  const text = service.readCanvas(canvas_id)?.content;
  expect(text).toContain("- We decided on the fourteenth of March.");
  expect(text).toContain("- [ ] I'll tell everybody about it tomorrow.");
  expect(notifications(service.store).list("user_ben").at(-1)).toMatchObject({
    type: "meeting.notes.ready",
    message: "Notes of “Weekly” are ready",
    link: `/m/${canvas_id}`,
  });
});
