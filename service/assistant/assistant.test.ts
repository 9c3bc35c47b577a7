/*
 * Plays through chats with the assistant as people's windows see them: requests go over the API,
 * and listeners collect the events that the service streams back. A test usually opens a chat,
 * waits for the end of its history, posts, and then waits for the events that prove a step is
 * done. Those waits keep the order certain, since answers are written while the test runs on. The
 * speed of the assistant is shared by the whole service: slow where a test must act in the middle
 * of an answer, fast where just the outcome counts.
 */
import { afterAll, afterEach, beforeAll, expect, onTestFinished, test } from "vitest";
import type { ChatMessage, ChatStreamEvent, QueuedMessageAction } from "@/api/types";
import { dismissedPromptsNote } from "@/shared/chat/dismissed-prompts";
import { versionsOf } from "../documents/versions";
import { canvases } from "../records/canvases";
import { chatsOf } from "../records/chats";
import { YEAR_CHAT } from "../seeds/conversations";
import { LAUNCH_PLAN } from "../seeds/library";
import { startTestService, type TestService } from "../testing";
import { type ChatListener, listenToChat } from "./chat-listener";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
// Tests that act during an answer rely on this slow start. Without it, the speed of 1000 from an
// earlier test would let the answer finish before they get to steer, interrupt or leave.
afterEach(() => service.trialDesk.change({ assistant_speed: 1 }));
afterAll(() => service.stop());

/**
 * These chats belong to one and the same canvas, so what a test does to its title, text or
 * attachments is still there for the tests after it.
 */
async function newChat(personId: string, isShared = false): Promise<string> {
  const body = { canvas_id: LAUNCH_PLAN, mode: "read_write", is_shared: isShared } as const;
  const { data } = await service.as(personId).POST("/chats", { body });
  return data?.data.id ?? "";
}

/**
 * Has to be called while a test runs, because onTestFinished ties the closing of the stream to
 * that test, even if it fails halfway.
 */
function listen(personId: string, chatId: string, query?: Record<string, string>): ChatListener {
  const listener = listenToChat(service, personId, chatId, query);
  onTestFinished(listener.leave);
  return listener;
}

const to = (chat_id: string) => ({ params: { path: { chat_id } } });
const saying = (text: string) => ({ message: { content: [{ type: "text" as const, text }] } });

/**
 * A refusal comes back as the value and isn't thrown. A test that expects one has to look at it;
 * elsewhere a failed post shows up as an event that doesn't come.
 */
async function post(personId: string, chatId: string, text: string, steer = false) {
  const body = { ...saying(text), steer };
  return (await service.as(personId).POST("/chats/{chat_id}/messages", { ...to(chatId), body })).error;
}

async function act(
  personId: string,
  chat_id: string,
  queued_message_id: string,
  action: QueuedMessageAction,
) {
  const params = { path: { chat_id, queued_message_id, action } };
  return service
    .as(personId)
    .POST("/chats/{chat_id}/queued_messages/{queued_message_id}/{action}", { params });
}

/** The next message of the chat that is of that role. */
async function nextMessage(window: ChatListener, role: ChatMessage["role"]): Promise<ChatMessage> {
  // Messages of other roles are used up on the way, so a test has to ask in the order in which
  // they are committed.
  for (;;) {
    const message = await window.next("message_commit");
    if (message.role === role) return message;
  }
}

/**
 * Gives one entry for each block of text, not for each message: a message with two texts counts
 * twice, one without text not at all.
 */
function textsOf(messages: readonly ChatMessage[]): string[] {
  return messages.flatMap(({ content }) =>
    content.flatMap((block) => (block.type === "text" ? block.text : [])),
  );
}

/**
 * Messages from the history and those that arrive live count alike, which lets a window that was
 * there be compared with one that came later.
 */
function committed(heard: readonly ChatStreamEvent[]): ChatMessage[] {
  return heard.flatMap(({ event, data }) =>
    event === "message_commit" || event === "history_message" ? data : [],
  );
}

test("an answer grows word by word, and whoever comes in the middle or later reads the same", async () => {
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, "Show me markdown");
  // Two patches make sure that part of the answer has been written before the second window opens.
  await window.next("block_patch");
  await window.next("block_patch");

  const second = listen("user_ben", chat);
  const { message_id } = await second.next("message_start");
  const opened = await second.next("block_open");
  const answer = await nextMessage(window, "assistant");
  // The second window must have heard the answer to its end before its patches are gathered, or
  // the last words would be missing.
  await nextMessage(second, "assistant");
  const grown = second.heard.flatMap(({ event, data }) =>
    event === "block_patch" && data.patch.type === "text_append" ? data.patch.text : [],
  );
  expect(message_id).toBe(answer.id);
  // The block that the second window is opened with holds what was written before it came, and the
  // patches hold the rest. Joined, they must give the committed text, with no word lost or doubled
  // at the seam.
  expect([...textsOf([{ ...answer, content: [opened.block] }]), ...grown].join("")).toBe(
    textsOf([answer])[0],
  );

  // The turn has to be over first, so that the reloaded window gets the whole exchange from the
  // history.
  await window.next("turn_end");
  const reloaded = listen("user_ben", chat);
  await reloaded.next("history_end");
  expect(committed(reloaded.heard)).toEqual(committed(window.heard));
});

test("a message sent meanwhile waits, can be changed, and is answered afterwards", async () => {
  const chat = await newChat("user_ben", true);
  const window = listen("user_ben", chat);
  const other = listen("user_ana", chat);
  await Promise.all([window.next("history_end"), other.next("history_end")]);
  await post("user_ben", chat, "Run a shell command");
  await nextMessage(window, "user");
  // The assistant is at work from here on, which is why the next message is queued and not
  // answered at once.
  await window.next("message_start");
  await post("user_ben", chat, "And then?");

  const waiting = await window.next("queued_message_upsert");
  expect(waiting).toMatchObject({ status: "pending", can_edit: true, can_steer: true, can_interrupt: true });
  expect(waiting.can_force_send).toBe(false);
  await other.next("message_start");
  // The same waiting message looks different to each person: its author may edit it, somebody else
  // in the shared chat may not.
  expect(await other.next("queued_message_upsert")).toMatchObject({ id: waiting.id, can_edit: false });
  // Steering is refused to user_ana, so the message is still waiting when its author changes it
  // below.
  expect((await act("user_ana", chat, waiting.id, "steer")).error?.status_code).toBe(409);

  const params = { path: { chat_id: chat, queued_message_id: waiting.id } };
  const body = saying("Thanks!");
  await service.as("user_ben").PUT("/chats/{chat_id}/queued_messages/{queued_message_id}", { params, body });
  // Sped up only now: until here the first answer had to go on, or the message would no longer
  // have been waiting.
  service.trialDesk.change({ assistant_speed: 1000 });
  await act("user_ben", chat, waiting.id, "interrupt");
  const sent = await nextMessage(window, "user");
  // The first question was already used up above, so this is the queued message. The id ties it to
  // the entry that the window showed as waiting, and the text is the changed one.
  expect(sent.queued_message_id).toBe(waiting.id);
  expect(textsOf([sent, await nextMessage(window, "assistant")])).toEqual([
    "Thanks!",
    "Hello! What shall we work on?",
  ]);
});

test("a steered message joins the running turn", async () => {
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, "Use your tools");
  await window.next("message_start");
  // The last argument makes it steer: the message goes into the answer that is being written and
  // doesn't wait for its end.
  await post("user_ben", chat, "Only the Nordics", true);
  service.trialDesk.change({ assistant_speed: 1000 });
  await window.next("turn_end");
  const texts = textsOf(committed(window.heard));
  // The steered message stands right after the question and before the assistant's reply to it,
  // just where it came in.
  expect(texts.slice(0, 3)).toEqual([
    "Use your tools",
    "Only the Nordics",
    "Understood: “Only the Nordics”. I'll go on with that in mind.",
  ]);
  // A message that had waited in the queue would have been answered in a turn of its own, with an
  // end of its own.
  expect(window.heard.filter(({ event }) => event === "turn_end")).toHaveLength(1);
});

test("an interrupt keeps what was written and holds the queue until the next message", async () => {
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, "A long text, please");
  // Something has to be written before the interrupt, or there would be no beginning of an answer
  // to keep.
  await window.next("block_patch");
  await post("user_ben", chat, "Hi, I waited");
  // This stops the chat as a whole. The interrupt of a queued message, as tested above, sends that
  // message instead.
  await service.as("user_ben").POST("/chats/{chat_id}/interrupt", to(chat));
  const cut = await nextMessage(window, "assistant");
  expect(textsOf([cut])[0]).toMatch(/^The/);
  expect((await window.next("event_appended")).data.type).toBe("interrupt");
  expect((await window.next("chat_queue_state")).halted_at).not.toBeNull();
  expect((await window.next("chat_status")).status).toBe("idle");

  service.trialDesk.change({ assistant_speed: 1000 });
  await post("user_ben", chat, "Hello again");
  await window.next("turn_end");
  await window.next("turn_end");
  const asked = committed(window.heard).filter(({ role }) => role === "user");
  expect(textsOf(asked)).toEqual(["A long text, please", "Hello again", "Hi, I waited"]);
});

test("a window that was away hears what it missed, and of what has gone", async () => {
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, "Run a shell command");
  const question = await nextMessage(window, "user");
  await window.next("message_start");
  await post("user_ben", chat, "Never mind");
  const { id: queued_message_id } = await window.next("queued_message_upsert");
  // Leaves before the deletion, so that this window can't hear of it live.
  window.leave();
  const params = { path: { chat_id: chat, queued_message_id } };
  await service.as("user_ben").DELETE("/chats/{chat_id}/queued_messages/{queued_message_id}", { params });

  // The question is the last message that the window had, so the service is asked for what came
  // after it.
  const back = listen("user_ben", chat, { after: question.id });
  await back.next("message_start");
  const names = back.heard.map(({ event }) => event);
  // The deletion comes first and no message of the history is repeated. The answer that is still
  // running follows after these four, which is why the test waits for its start before it looks.
  expect(names.slice(0, 4)).toEqual([
    "queued_message_deleted",
    "queued_messages_end",
    "chat_queue_state",
    "chat_status",
  ]);
});

test("a chat that everybody has left stays in memory only while the assistant works in it", async () => {
  const [left, busy] = [await newChat("user_ben"), await newChat("user_ben")];
  const window = listen("user_ben", left);
  await window.next("history_end");
  // Nobody listens to this chat at any time; just the running answer can keep it in memory.
  await post("user_ben", busy, "Run a shell command");
  window.leave();
  // The request in each round goes to a new chat, and the two in question are merely looked up, so
  // that the check itself doesn't open them.
  const areOpen = async () => {
    await service.as("user_ben").POST("/chats/{chat_id}/interrupt", to(await newChat("user_ben")));
    return [left, busy].map((id) => service.conversations.has(id));
  };
  // Polls because the chat that was left may go a little later than its last listener.
  await expect.poll(areOpen).toEqual([false, true]);
});

test("a failed answer can be asked for again, and a changed question drops what followed", async () => {
  service.trialDesk.change({ assistant_speed: 1000 });
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, "Make an error");
  const question = await nextMessage(window, "user");
  expect((await window.next("error")).message).toContain("in time");
  await window.next("turn_end");
  // Whoever opens the chat later, as they do with a run that failed at night.
  const late = listen("user_ben", chat, { with_failure: "true" });
  // The failure is over by now, so a window that opens later hears of it because it asked with
  // with_failure.
  expect((await late.next("error")).message).toContain("in time");
  await service.as("user_ben").POST("/chats/{chat_id}/messages_replay", { ...to(chat), body: {} });
  expect(textsOf([await nextMessage(window, "assistant")])).toEqual(["This time it worked."]);
  await window.next("turn_end");
  // Asks for failures just like the one before, but after the answer has succeeded. What it hears
  // is judged further down.
  const later = listen("user_ben", chat, { with_failure: "true" });

  const discard = (personId: string, message_id: string) =>
    service.as(personId).POST("/chats/{chat_id}/messages_discard", { ...to(chat), body: { message_id } });
  // An unknown message is refused and nothing is dropped, so the chat can go on below.
  expect((await discard("user_ben", "message_unknown")).error?.status_code).toBe(404);
  await later.next("history_end");
  await post("user_ben", chat, "Make me a file");
  const file = await window.next("event_appended");
  await window.next("turn_end");
  // The absence of an error means something only once this window has heard a whole turn.
  await later.next("turn_end");
  expect(later.heard.map(({ event }) => event)).not.toContain("error");
  // Discarding starts at the first question, so the answer, the request for a file and the file
  // itself have to go with it.
  await discard("user_ben", question.id);
  expect((await window.next("message_aborted")).message_id).toBe(question.id);
  // The file came as an event and not as a message, yet its removal is told by the same kind of
  // id. It is searched for in the whole text of what was heard, wherever it stands.
  await expect.poll(() => JSON.stringify(window.heard)).toContain(`{"message_id":"${file.id}"}`);
  const { data } = await service.as("user_ben").GET("/chats/{chat_id}/messages", to(chat));
  expect(data?.data).toEqual([]);
});

test.each([
  ["document", ".md", "text/markdown"],
  ["web page", ".html", "text/html"],
  ["presentation", ".pptx", "presentationml"],
  ["spreadsheet", ".csv", "text/csv"],
])("who asks for a %s gets a file of that kind", async (kind, ending, type) => {
  service.trialDesk.change({ assistant_speed: 1000 });
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, `Make a ${kind} from this canvas, as a file.`);
  await window.next("turn_end");
  const told = JSON.stringify(window.heard);
  // The closing quote pins the ending to the end of a string, so that ".md" in the middle of a
  // name wouldn't do.
  expect(told).toContain(`${ending}"`);
  expect(told).toContain(type);
});

test("a message whose answer got lost can be sent again without standing there twice", async () => {
  service.trialDesk.change({ assistant_speed: 1000 });
  const chat = await newChat("user_ben", true);
  const window = listen("user_ana", chat);
  const send = (personId: string) => {
    // The key is the same in every call, as when a window sends again because it never heard back.
    const body = { ...saying("Hello"), idempotency_key: "localmessage_1" };
    return service.as(personId).POST("/chats/{chat_id}/messages", { ...to(chat), body });
  };
  await send("user_ben");
  expect((await nextMessage(window, "user")).idempotency_key).toBe("localmessage_1");
  await window.next("turn_end");
  // The repeated message is accepted without an error, so the sender needn't know that the first
  // one had arrived.
  expect((await send("user_ben")).error).toBeUndefined();
  await send("user_ana");
  await window.next("turn_end");
  // Three requests make two messages: the repeat by user_ben adds none, while user_ana's counts,
  // because the key holds for one person and not for the whole chat.
  expect(committed(window.heard).filter(({ role }) => role === "user")).toHaveLength(2);
});

test("a long chat comes in pages that neither overlap nor leave anything out", async () => {
  const ids: string[] = [];
  let query: Record<string, string> = { limit: "300" };
  // Goes from the newest page back to the oldest; the cursor of one page asks for the one before
  // it, and a page without a cursor is the last.
  for (;;) {
    const page = listen("user_ben", YEAR_CHAT, query);
    const { cursor } = await page.next("history_end");
    // A page of earlier messages ends by itself. The first one, asked for without a cursor, is not
    // waited for, as it may stay open for what comes next.
    if (query.before_cursor) await page.ended;
    // Older pages are put in front, so the ids end up in the order of the chat.
    ids.unshift(...committed(page.heard).map(({ id }) => id));
    if (!cursor) break;
    query = { limit: "300", before_cursor: cursor };
  }
  expect(ids).toHaveLength(1000);
  // The count alone could deceive: one message left out and another given twice would still make
  // 1000, but just 999 different ones.
  expect(new Set(ids).size).toBe(1000);
});

test.each([
  ["its text", "Intro\n\n## Budget 2027\n\nText", "Budget 2027"],
  ["the first question without one", "Text", "What does it cost"],
])("a canvas without a name gets that of %s", async (_, content, title) => {
  const chat = await newChat("user_ben");
  // The title is taken away in the records directly. The first text has a heading below its
  // opening line, the second has none, so there the question has to serve.
  canvases(service.store).patch(LAUNCH_PLAN, { title: null, content });
  // The note about closed questions is none of the person's words.
  const texts = [dismissedPromptsNote(["Who pays?"]), "What does it cost?"];
  const body = { message: { content: texts.map((text) => ({ type: "text" as const, text })) } };
  await service.as("user_ben").POST("/chats/{chat_id}/messages", { ...to(chat), body });
  // The name may be set after the request has been answered, hence the polling. A question loses
  // its mark: "What does it cost?" becomes "What does it cost".
  await expect.poll(() => canvases(service.store).get(LAUNCH_PLAN)?.title).toBe(title);
});

test("a chat shows the version that its assistant wrote, and none for what people write", async () => {
  service.trialDesk.change({ assistant_speed: 1000 });
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, "Write it into the canvas");
  await window.next("turn_end");
  // A second turn that writes nothing into the canvas, to show that it adds no version to the
  // chat.
  await post("user_ben", chat, "Hello!");
  await window.next("turn_end");
  const noted = window.heard.flatMap(({ event, data }) =>
    event === "event_appended" && data.data.type === "attachment" ? data.data.attachment : [],
  );
  const [newest] = versionsOf(service.store, LAUNCH_PLAN);
  // The version is the assistant's work but carries the person who asked for it as its author.
  expect(newest).toMatchObject({ source: "assistant", author_id: "user_ben" });
  // The list has to match as a whole, so a note from the second turn would make it fail.
  expect(noted).toEqual([{ type: "canvas_history", history_id: newest?.id, version: newest?.version }]);
});

test("who wants a new skill is asked about it, and of nothing else", async () => {
  service.trialDesk.change({ assistant_speed: 100 });
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, "Help me create a new skill. Ask me what Korvel should know how to handle.");
  const { content } = await nextMessage(window, "assistant");
  // An array has to match in length too: a second block beside the one question would fail here.
  expect(content).toMatchObject([{ type: "text", text: expect.stringContaining("What should I know") }]);
  await window.next("turn_end");
});

test("private chats and those of subagents are open to their owner only", async () => {
  service.trialDesk.change({ assistant_speed: 1000 });
  const chat = await newChat("user_ben", true);
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, "Use a subagent");
  await window.next("turn_end");
  // The events are searched as text, because the id lies deep inside them. The optional
  // backslashes also find it in JSON that is itself held in a string, and the part without a
  // closing brace keeps the match within the same object.
  const [subagentChat = ""] =
    JSON.stringify(window.heard).match(/(?<=subagent_chat[^}]*"chat_id\\?":\\?")\w+/) ?? [];
  const read = async (personId: string, chatId: string) =>
    (await service.as(personId).GET("/chats/{chat_id}", to(chatId))).response.status;
  expect(await read("user_ben", subagentChat)).toBe(200);
  // The chat that started the subagent is shared with user_ana, yet that doesn't open the
  // subagent's own chat to her.
  expect(await read("user_ana", subagentChat)).toBe(403);

  const usage = await service.as("user_ben").GET("/chats/{chat_id}/usage", to(chat));
  const executions = usage.data?.data.session.models.flatMap((model) => model.executions ?? []);
  // What the subagent used is counted in the chat that started it, after that chat's own use.
  expect(executions?.map(({ chat_id }) => chat_id)).toEqual([chat, subagentChat]);
  const ofBen = { params: { path: { user_id: "user_ben" } } };
  const used = await service.as("user_ana").GET("/usage/by-user/{user_id}/breakdown", ofBen);
  const usedFor = used.data?.data.chats.map(({ chat_id }) => chat_id);
  // Other tests have left chats of user_ben in the same service, so the two need just be among
  // those listed.
  expect(usedFor).toEqual(expect.arrayContaining([chat, subagentChat]));

  const other = listen("user_ana", chat);
  await other.next("history_end");
  // The window of user_ana is open while the chat becomes private: the service has to close her
  // stream, not merely refuse the next request.
  await service.as("user_ben").PATCH("/chats/{chat_id}", { ...to(chat), body: { is_shared: false } });
  await post("user_ben", chat, "Hello!");
  await other.ended;
  expect(textsOf(committed(other.heard))).not.toContain("Hello!");
  expect(await read("user_ana", chat)).toBe(403);
  expect((await post("user_ana", chat, "Let me in"))?.status_code).toBe(403);
});

test("a reaction reaches everybody, once", async () => {
  const chat = await newChat("user_ben", true);
  service.trialDesk.change({ assistant_speed: 1000 });
  const window = listen("user_ana", chat);
  await window.next("history_end");
  await post("user_ben", chat, "Hello!");
  const { id: message_id } = await nextMessage(window, "assistant");
  const react = async (active: boolean) => {
    const params = { path: { chat_id: chat, message_id } };
    const body = { emoji: "🙏", active };
    const url = "/chats/{chat_id}/messages/{message_id}/reactions";
    return (await service.as("user_ben").PUT(url, { params, body })).data?.data;
  };
  const first = { reactions: { "🙏": ["user_ben"] }, reactions_version: 1 };
  expect(await react(true)).toMatchObject(first);
  // Setting what is already set changes nothing, and the version stays at 1. Taking the reaction
  // away below is a change and makes it 2.
  expect(await react(true)).toMatchObject(first);
  expect((await window.next("event_appended")).data).toMatchObject({ message_id, ...first });
  const frequent = async () => (await service.as("user_ben").GET("/users/me/frequent_emoji")).data?.data;
  expect(await frequent()).toEqual(["🙏", "👍"]);
  expect(await react(false)).toMatchObject({ reactions: {}, reactions_version: 2 });
  // The emoji that was taken back stays in the list but falls behind the other one.
  expect(await frequent()).toEqual(["👍", "🙏"]);
});

test("an automation that was only described gets its instructions and a name", async () => {
  const ben = service.as("user_ben");
  const made = await ben.POST("/blueprints", {
    body: { type: "agent", name: "New automation", prompt: "", enabled: false, triggers: [] },
  });
  const id = made.data?.data.canvas_id ?? "";
  // The chat isn't made by the test; it is there as soon as the automation has been made.
  const chat = chatsOf(service.store, id)[0]?.id ?? "";
  const window = listen("user_ben", chat);
  await window.next("history_end");
  const instructions = "Search the files of the week";
  // The instructions come in a block of their own kind and not as text, which tells this first
  // message from an ordinary one.
  const body = { message: { content: [{ type: "bootstrap_agent" as const, instructions }] } };
  await ben.POST("/chats/{chat_id}/messages", { ...to(chat), body });
  await window.next("turn_end");
  const { title, content } = service.readCanvas(id) ?? {};
  // The same sentence serves as title and as content. The content is trimmed, so that an empty
  // line at its end doesn't matter.
  expect({ title, content: content?.trim() }).toEqual({ title: instructions, content: instructions });
});

test("a file that is called like an attached one becomes its next version", async () => {
  service.trialDesk.change({ assistant_speed: 100 });
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  // Other events are appended during a turn as well, so it goes on until one tells of a file.
  const makeFile = async () => {
    await post("user_ben", chat, "Give me a file");
    for (;;) {
      const { data } = await window.next("event_appended");
      if (data.type === "file_created") return data;
    }
  };

  const { file_id, filename: name, ...first } = await makeFile();
  expect(first.action).toBe("created");
  const params = { path: { canvas_id: LAUNCH_PLAN } };
  // Attached under the very name that the assistant gave it, because the next file is matched by
  // its name.
  const body = { type: "file" as const, file_id, name };
  const { data } = await service.as("user_ben").POST("/canvas/{canvas_id}/attachments", { params, body });
  // The same request now leads to version 2 of that attachment, where the first time it had
  // created a file.
  const updated = { action: "updated", canvas_attachment_id: data?.data.id, canvas_attachment_version: 2 };
  expect(await makeFile()).toMatchObject(updated);
});
