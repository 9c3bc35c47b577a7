/*
 * Exercises a chat draft together with sending, editing, uploading and saving, against a fake
 * service that records the requests. Each test gets a new draft on a seeded chat; write puts a
 * text into it and sends it, and its result tells whether the message was accepted. Where the
 * order of events matters, gate holds an answer back until the test releases it. The tests compare
 * the requests made and what is left in the draft. Storage, the chat store and the query cache are
 * shared by the tests, so they are emptied in between.
 */
import { getDefaultStore } from "jotai";
import { afterEach, beforeEach, expect, test } from "vitest";
import type { Chat } from "@/api/types";
import type { SkillAction } from "@/client/chat/composer/field/composer-action";
import {
  canvasStatesAtom,
  getChatState,
  seedCanvasState,
  updateChatState,
} from "@/client/chat/store/canvas-states";
import { changeChatSetting } from "@/client/chat/store/change-chat-setting";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { appQueryClient } from "@/client/core/api/queries";
import type { ChatMessageAnnotationAttachment } from "@/client/core/chat/composer-attachment";
import { dismissedPromptsText } from "@/client/core/chat/message-markers";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ChatDraft } from "./chat-draft";
import { restoreMessageToComposer } from "./restore-message";
import { resolveMentionSharePrompt, sendChatMessage } from "./send-chat-message";
import { uploadComposerFiles } from "./upload-files";

const CANVAS = "memo_1";
const CHAT: Chat = { id: "chat_1", canvas_id: CANVAS, is_shared: false, model: "small" };
/**
 * A mention as it stands in the text. A message with it goes through the preflight request first.
 */
const ANA = "<user:user_ana/Ana>";
const POST = "POST /chats/chat_1/messages";
const PREFLIGHT = "POST /chats/chat_1/messages/preflight";
const QUEUED = "PUT /chats/chat_1/queued_messages/queued_1";
const SKILL: SkillAction = {
  type: "skill",
  name: "Review",
  description: "",
  canvasId: "memo_skill",
  submitOnSelect: false,
};

let draft: ChatDraft;

// Storage is emptied before the draft is made, as a new draft takes up what was saved for the same
// chat.
beforeEach(() => {
  localStorage.clear();
  seedCanvasState({ id: CANVAS }, CHAT);
  draft = new ChatDraft(CANVAS, CHAT.id);
});

afterEach(() => {
  draft.release();
  // It writes down what is left, which other tests would find.
  localStorage.clear();
  // The default store and the query client outlive a test, so they are emptied by hand.
  getDefaultStore().set(canvasStatesAtom, {});
  appQueryClient.clear();
});

/**
 * Sets the draft's text first, as the composer would, so that draft and sent text agree when
 * sending begins.
 */
const write = (text: string) => {
  draft.setText(text);
  return sendChatMessage(draft, text, { selectedActions: draft.get().selectedActions });
};

/**
 * Takes the latest request to the path and reads a clone, as a body can be read only once and
 * polling may ask again. It is undefined until there is such a request.
 */
async function bodyOf(requests: readonly Request[], path: string) {
  const request = requests.findLast(({ url }) => url.endsWith(path));
  return request?.clone().json();
}

/** Answers when the test says so. */
function gate() {
  // A promise runs its callback at once, so open already is the real resolver when gate returns.
  let open = (_: Response) => {};
  const answer = new Promise<Response>((resolve) => {
    open = resolve;
  });
  return { answer: () => answer, open: (body: unknown) => open(Response.json(body)) };
}

const message = (...content: ChatMessage["content"]): ChatMessage => ({
  id: "message_1",
  role: "user",
  created_at: "2026-10-05T08:00:00Z",
  content,
});

test("a message takes its skills and files along, and leaves an upload under way for the next", async () => {
  const slow = gate();
  const { requests } = fakeService({
    [POST]: {},
    "POST /files/upload/start": async (request: Request) => {
      // The file's name serves as its id, which is why the message is expected to carry file_id
      // "a.txt".
      const { filename } = await request.clone().json();
      return Response.json({ data: { session_url: "data:,", file: { id: filename } } });
    },
    "POST /files/upload/complete": (request: Request) =>
      request.url.endsWith("slow.txt") ? slow.answer() : Response.json({ data: { signed_url: "/a" } }),
  });
  await uploadComposerFiles(draft.attachments, [new File(["a"], "a.txt")]);
  // Not awaited: its last request hangs on the gate, so this upload is still under way when the
  // message is sent.
  const upload = uploadComposerFiles(draft.attachments, [new File(["b"], "slow.txt")]);
  draft.update({ selectedActions: [SKILL] });

  expect(await write("Read it ")).toBe(true);
  await expect
    .poll(() => bodyOf(requests, "/messages"))
    .toMatchObject({
      message: {
        content: [
          { type: "skill", canvas_id: "memo_skill", skill_name: "Review" },
          { type: "file", file_id: "a.txt" },
          { type: "text", text: "Read it " },
        ],
      },
    });
  expect(draft.get()).toMatchObject({ text: "", selectedActions: [] });
  expect(draft.attachments.get()).toMatchObject([{ uploading: true }]);
  // Without its bytes there is nothing to send.
  expect(await write("")).toBe(false);
  // Once released, the upload ends in the same draft, ready for the next message.
  slow.open({ data: { signed_url: "/b" } });
  await upload;
  expect(draft.attachments.get()).toMatchObject([{ uploading: false, fileId: "slow.txt" }]);
});

// Only the part that was sent is taken off the text. "Hi … and more" begins with it and keeps "
// and more", while "Next" doesn't and stays whole.
test.each([
  ["and more is written", `Hi ${ANA} and more`, " and more"],
  ["and something else is begun", "Next", "Next"],
])("a second Enter during the check of mentions sends nothing twice, %s", async (_, later, kept) => {
  const check = gate();
  const { asked } = fakeService({ [PREFLIGHT]: check.answer, [POST]: {} });
  const first = write(`Hi ${ANA}`);
  // The first send still waits for its check, so the second is turned down without a request of
  // its own.
  expect(await write(`Hi ${ANA}`)).toBe(false);
  draft.setText(later);
  check.open({ data: { can_share: true } });
  expect(await first).toBe(true);
  await expect.poll(asked).toEqual([PREFLIGHT, POST]);
  expect(draft.get().text).toBe(kept);
});

// Agreeing adds the ids of those without access to the message. Refusing sends it as well, but
// without those fields.
test.each([
  [true, { share_mentioned_user_ids: ["user_ana"], share_mentioned_group_ids: ["group_1"] }],
  [false, {}],
])(
  "who can't see the canvas is asked about before anything goes out (shared: %s)",
  async (confirm, shares) => {
    const { requests, asked } = fakeService({
      [PREFLIGHT]: {
        data: {
          can_share: true,
          users_without_access: [{ id: "user_ana" }],
          groups_without_access: [{ id: "group_1", name: "Ops" }],
        },
      },
      [POST]: {},
    });
    draft.update({ selectedActions: [SKILL] });
    // False means that the message is held back for the question. Text and skills stay in the
    // draft meanwhile.
    expect(await write(`Hi ${ANA}`)).toBe(false);
    expect(draft.get()).toMatchObject({ text: `Hi ${ANA}`, selectedActions: [SKILL] });
    expect(draft.get().sharePrompt).toMatchObject({ kind: "groups" });

    await resolveMentionSharePrompt(draft, { confirm });
    await expect.poll(asked).toEqual([PREFLIGHT, POST]);
    // Model and idempotency key are taken out so that the rest can be compared exactly; with a
    // refusal nothing may be left. The content has two parts, the skill and the text.
    const { message: sent, model: _, idempotency_key: __, ...rest } = await bodyOf(requests, "/messages");
    expect(sent.content).toHaveLength(2);
    expect(rest).toEqual(shares);
    expect(draft.get()).toMatchObject({ text: "", sharePrompt: null });
  },
);

// The old message must be discarded before the new one is posted. When discarding fails, nothing
// is posted and the edit stays open with its new text.
test("a message written anew takes the place of the old one, and the draft before it comes back", async () => {
  const discard = "POST /chats/chat_1/messages_discard";
  const { asked, answers } = fakeService({ [POST]: {}, [discard]: () => refuse(500) });
  draft.setText("Half a thought");
  const old = message(
    dismissedPromptsText(["Which one?"]),
    { type: "text", text: "Old" },
    { type: "attachment", attachment: { type: "skill", canvas_id: "memo_skill", skill_name: "Review" } },
    { type: "attachment", attachment: { type: "file", file: { id: "file_1", filename: "a.txt" } } },
    { type: "attachment", attachment: { type: "action_item", action_item_id: "gone" } },
  );
  // Of the five blocks, the dismissed prompts don't become the text, and the action item is lost
  // because no cached canvas has it.
  restoreMessageToComposer(draft, old, { kind: "sent", id: old.id });
  expect(draft.get()).toMatchObject({ text: "Old", selectedActions: [{ name: "Review" }] });
  expect(draft.attachments.get()).toMatchObject([{ fileId: "file_1" }]);

  expect(await write("New")).toBe(false);
  expect(draft.get()).toMatchObject({ text: "New", edited: { id: old.id } });
  // The second try now succeeds, which gives two discards but a single post.
  answers[discard] = {};
  expect(await write("New")).toBe(true);
  await expect.poll(asked).toEqual([discard, discard, POST]);
  expect(draft.get()).toMatchObject({ text: "Half a thought", selectedActions: [], edited: null });
  expect(draft.attachments.get()).toEqual([]);
});

// The waiting message belongs to the draft from before the edit. It goes out with its own two
// parts, comment and text, and leaves the edit as it is.
test.each([
  ["goes out", { can_share: true }],
  ["needs a decision first", { can_share: true, users_without_access: [{ id: "user_ana" }] }],
])("an edit that is begun while another message waits goes on when that one %s", async (_, answer) => {
  const check = gate();
  const { asked, requests } = fakeService({ [PREFLIGHT]: check.answer, [POST]: {} });
  draft.attachments.set([COMMENT]);
  const first = write(`Hi ${ANA}`);
  restoreMessageToComposer(draft, message({ type: "text", text: "Old" }), { kind: "sent", id: "message_1" });
  draft.setText("Old and");
  check.open({ data: answer });
  // In the second case the first send ends with false and the question has to be answered before
  // the post.
  if (!(await first)) await resolveMentionSharePrompt(draft, { confirm: true });
  await expect.poll(asked).toEqual([PREFLIGHT, POST]);
  expect((await bodyOf(requests, "/messages")).message.content).toHaveLength(2);
  expect(draft.get()).toMatchObject({ text: "Old and", edited: { id: "message_1" } });
  // Ending the edit brings back the earlier draft, which is empty because its text and comment
  // have been sent.
  draft.finishEdit();
  expect(draft.get().text).toBe("");
  expect(draft.attachments.get()).toEqual([]);
});

// An upload stays with the draft it was started in. It is out of sight during an edit, comes back
// afterwards, and isn't sent with the edited message even if it arrives during the edit.
test("a file on its way when an old message is edited waits for its own", async () => {
  const arrival = gate();
  fakeService({
    [POST]: {},
    "POST /chats/chat_1/messages_discard": {},
    "POST /files/upload/start": { data: { session_url: "data:,", file: { id: "plan" } } },
    "POST /files/upload/complete": arrival.answer,
  });
  const upload = uploadComposerFiles(draft.attachments, [new File(["a"], "plan.txt")]);
  const edit = () => restoreMessageToComposer(draft, message(), { kind: "sent", id: "message_1" });
  edit();
  expect(draft.attachments.get()).toEqual([]);
  draft.finishEdit();
  expect(draft.attachments.get()).toMatchObject([{ uploading: true }]);

  // A second edit begins so that the file arrives while its own draft is set aside.
  edit();
  arrival.open({ data: { signed_url: "/plan" } });
  await upload;
  const sent = write("New");
  draft.setText("New, and then");
  expect(await sent).toBe(true);
  // "New" was sent, so of "New, and then" the rest stays, next to the file that came with the
  // earlier draft.
  expect(draft.get().text).toBe(", and then");
  expect(draft.attachments.get()).toMatchObject([{ uploading: false, fileId: "plan" }]);
});

// A queued message is changed in place by PUT, with no discard and no post. A refusal leaves text,
// skills and edit as they were for another try.
test("a waiting message keeps its skills when the service refuses its new form", async () => {
  const { answers, asked } = fakeService({ [QUEUED]: () => refuse(500) });
  restoreMessageToComposer(draft, message({ type: "text", text: "Old" }), { kind: "queued", id: "queued_1" });
  draft.update({ selectedActions: [SKILL] });
  expect(await write("New")).toBe(false);
  expect(draft.get()).toMatchObject({ text: "New", selectedActions: [SKILL], edited: { kind: "queued" } });
  answers[QUEUED] = {};
  expect(await write("New")).toBe(true);
  expect(asked()).toEqual([QUEUED, QUEUED]);
});

// A 404 means that there is no queued message left to change. The edit becomes "gone", and the
// next send posts the text as a message of its own, after which the earlier draft returns.
test("what was written for a message that left the queue meanwhile can be sent by itself", async () => {
  const { asked } = fakeService({ [QUEUED]: () => refuse(404), [POST]: {} });
  draft.setText("Half a thought");
  restoreMessageToComposer(draft, message({ type: "text", text: "Old" }), { kind: "queued", id: "queued_1" });
  expect(await write("New")).toBe(false);
  expect(draft.get()).toMatchObject({ text: "New", edited: { kind: "gone" } });
  expect(await write("New")).toBe(true);
  await expect.poll(asked).toEqual([QUEUED, POST]);
  expect(draft.get()).toMatchObject({ text: "Half a thought", edited: null });
});

// "/usage" is dealt with in the composer and makes no request. "/compact" is turned down while the
// chat is loading and posted afterwards.
test("/usage shows the credits, and /compact waits for the assistant", async () => {
  const { asked } = fakeService({ [POST]: {} });
  expect(await write("/usage")).toBe(true);
  expect(draft.get()).toMatchObject({ isUsageOpen: true, text: "" });
  updateChatState(CANVAS, CHAT.id, (chat) => ({ ...chat, isLoading: true }));
  expect(await write("/compact")).toBe(false);
  expect(asked()).toEqual([]);
  updateChatState(CANVAS, CHAT.id, (chat) => ({ ...chat, isLoading: false }));
  expect(await write("/compact")).toBe(true);
  await expect.poll(asked).toEqual([POST]);
});

// While the change to "big" is on its way, "huge" is only noted, so there is one request. After
// the first answer "huge" is asked for and refused with 400, and the model falls back to "big",
// the last one confirmed.
test("the newest choice of a model stays, whatever becomes of the one before", async () => {
  const first = gate();
  const { asked, answers } = fakeService({ "PATCH /chats/chat_1": first.answer });
  const model = () => getChatState(CANVAS, CHAT.id)?.model;
  const done = changeChatSetting(draft, "model", "big");
  await changeChatSetting(draft, "model", "huge");
  await expect.poll(asked).toHaveLength(1);
  answers["PATCH /chats/chat_1"] = () => refuse(400);
  first.open({ data: { ...CHAT, model: "big" } });
  await done;
  expect(model()).toBe("big");
  expect(asked()).toHaveLength(2);
  // "big" is already the model, so no third request is made.
  await changeChatSetting(draft, "model", "big");
  expect(asked()).toHaveLength(2);
});

/**
 * Another draft for the same canvas and chat stands in for a restart, since it starts from what
 * was saved.
 */
const afterRestart = () => {
  const later = new ChatDraft(CANVAS, CHAT.id);
  return { ...later.get(), attachments: later.attachments.get() };
};
/**
 * Tests further up use it too, which works because their bodies run only after the whole module
 * has been evaluated.
 */
const COMMENT: ChatMessageAnnotationAttachment = {
  type: "chat_message_annotation",
  localId: "comment",
  body: "Who?",
  target: { type: "chat_message", message_id: "message_0" },
};

// Of four attachments three are kept. The annotation survives although its screenshot is still
// uploading, but loses the blob URL, which is of no use after a restart; the plain file on its way
// is dropped.
test("what goes with an unsent text is there after a restart, but for files on their way", () => {
  const upload = { uploading: true, uploadProgress: 1, abortController: new AbortController() } as const;
  const picked = { type: "file", file: new File(["a"], "a.txt"), blobUrl: null } as const;
  const onFile = { type: "file_annotation", localId: "two", fileId: "file_1", body: "Blue?" } as const;
  const picture = { fileName: "a.png", fileContentType: "image/png", screenshotBlobUrl: "blob:a" };
  draft.update({ selectedActions: [SKILL] });
  draft.attachments.set([
    COMMENT,
    { ...onFile, ...picture, ...upload, tempId: "two", target: { type: "html_region" } },
    { ...picked, fileId: "file_2", uploading: false, signedUrl: "/a.txt" },
    { ...picked, ...upload, tempId: "three" },
  ]);
  draft.save();
  const files = [
    { ...onFile, screenshotBlobUrl: null },
    { fileId: "file_2", file: { size: 1 } },
  ];
  const kept = { selectedActions: [SKILL], attachments: [COMMENT, ...files] };
  expect(afterRestart()).toMatchObject(kept);
  // Releasing a draft must not change what was saved.
  draft.release();
  expect(afterRestart()).toMatchObject(kept);

  // Emptying has to be saved as well, or the old skills and attachments would come back.
  draft.attachments.clear();
  draft.update({ selectedActions: [] });
  draft.save();
  expect(afterRestart()).toMatchObject({ selectedActions: [], attachments: [] });
});

// Saving during an edit writes down the draft that was set aside, so the old message's text
// doesn't turn up as an unsent one.
test("what was being written before an edit is there after a restart, but not the edit", () => {
  draft.setText("Half a thought");
  draft.attachments.set([COMMENT]);
  restoreMessageToComposer(draft, message({ type: "text", text: "Old" }), { kind: "sent", id: "message_1" });
  draft.save();
  expect(afterRestart()).toMatchObject({ text: "Half a thought", attachments: [COMMENT], edited: null });
});
