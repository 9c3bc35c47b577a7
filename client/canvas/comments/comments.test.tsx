/*
 * Drives the comment threads of a canvas in a browser, from the selection in the editor to the
 * requests that go out, with the service and its live streams faked. Before each test a fresh
 * editor holding one sentence becomes the canvas's current one, and the service gets default
 * answers. A test swaps entries of service.answers, even halfway through, then opens the host or a
 * single list item and acts on it by click and keyboard. What was sent is read back from the
 * recorded requests.
 */
import type { Editor } from "@tiptap/core";
import { Collaboration } from "@tiptap/extension-collaboration";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { Doc } from "yjs";
import type { Chat } from "@/api/types";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { getCommentAnchorFromSelection } from "@/client/editor/comments/comment-anchor";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { liveStreams } from "@/client/testing/live-stream";
import { openEditor } from "@/client/testing/open-editor";
import { ana, openView } from "@/client/testing/open-view";
import { setEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { CommentThreadListItem } from "./comment-thread-list-item";
import { CommentThreadsHost } from "./comment-threads-host";

const CANVAS = "memo_1";
const LIST = "GET /chats";
const POST = "POST /chats/chat_1/messages";
const PREFLIGHT = "POST /chats/chat_1/messages/preflight";
const BEN = { id: "ben", full_name: "Ben Okafor", email: "ben@northwind.example" };

let editor: Editor;
let streams: ReturnType<typeof liveStreams>;
let service: ReturnType<typeof fakeService>;

beforeEach(() => {
  editor = openEditor({
    extensions: [
      ...createCanvasEditorExtensions({ disableUndoRedo: true, allowTableHeaderCells: true }),
      Collaboration.configure({ document: new Doc() }),
    ],
  });
  setEditorMarkdown(editor, "We keep the old importer for a month.");
  currentContentEditors.set(CANVAS, editor);
  onTestFinished(() => currentContentEditors.set(CANVAS, null));
  streams = liveStreams();
  service = fakeService({
    [LIST]: { data: [], page_info: {} },
    "POST /chats": async (request: Request) => {
      const { comment_anchor } = await request.clone().json();
      return Response.json({ data: thread({ comment_anchor }) });
    },
    "GET /chats/chat_1/stream": streams.answer,
    [POST]: { data: null },
  });
});

function thread(changes: Partial<Chat> = {}): Chat {
  const chat = { id: "chat_1", canvas_id: CANVAS, purpose: "comment_thread", is_shared: true } as const;
  return { ...chat, archived_at: null, ...changes };
}

/**
 * Selects a range and returns its anchor. Positions count from 1 at the start of the paragraph's
 * text: the 8 characters of "We keep " come first, so the 16 of "the old importer" run from 9 to
 * 25.
 */
function select(from: number, to: number) {
  editor.commands.setTextSelection({ from, to });
  return getCommentAnchorFromSelection(editor);
}

const openHost = (address = "/") =>
  openView(
    <div style={{ position: "relative", height: 600 }}>
      <CommentThreadsHost canvasId={CANVAS} canRead canEdit enabled>
        {(comment) => (
          <button type="button" onClick={comment}>
            Comment
          </button>
        )}
      </CommentThreadsHost>
    </div>,
    // Without an organization the text has no connection for which a thread would wait.
    { address, user: { organization_id: "" } },
  );

const field = (name: string) => page.getByRole("textbox", { name });
/**
 * The bodies of all POST requests as recorded, creations and preflights included. Clones are read
 * because a body can be read only once.
 */
const sent = async () =>
  Promise.all(
    service.requests.filter(({ method }) => method === "POST").map((request) => request.clone().json()),
  );
const marked = () => editor.view.dom.querySelector("[data-comment-thread]")?.textContent;

/**
 * The selection has to stand before the button is pressed, for it is the passage that gets the
 * comment. Filling leaves the focus in the field, so tests go on with the keyboard.
 */
async function beginComment(text: string): Promise<void> {
  select(9, 25);
  await openHost();
  await page.getByRole("button", { name: "Comment", exact: true }).click();
  await field("Add a comment…").fill(text);
}

// Blank text creates nothing, yet the passage stays marked. When the message is refused its thread
// exists already, so the field is now the one for replies; it still holds the text, and the next
// Enter sends to the same thread.
test("the first comment creates its thread once, whatever fails on the way, and goes out trimmed", async () => {
  service.answers[POST] = () => refuse(500, "Not now");
  await beginComment("  ");
  await userEvent.keyboard("{Enter}");
  expect(service.asked()).not.toContain("POST /chats");
  expect(marked()).toBe("the old importer");

  await field("Add a comment…").fill(" Two weeks? ");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Not now")).toBeVisible();
  await expect.element(field("Reply…")).toHaveTextContent("Two weeks?");
  await expect.element(field("Reply…")).toHaveFocus();

  service.answers[POST] = { data: null };
  await userEvent.keyboard("{Enter}");
  await expect.element(field("Reply…")).toHaveTextContent("");
  // Three requests are expected: one creation, then the same message twice. A second creation
  // would land in posted and fail the last comparison.
  const [created, ...posted] = await sent();
  expect(created).toMatchObject({ canvas_id: CANVAS, purpose: "comment_thread", is_shared: true });
  expect(created.comment_anchor.quoted_text).toBe("the old importer");
  const comment = {
    message: { content: [{ type: "text", text: "Two weeks?" }] },
    share_mentioned_user_ids: [],
    share_mentioned_group_ids: [],
    share_with_organization: false,
    // The answer may have got lost alone: the service takes it once.
    idempotency_key: posted[0].idempotency_key,
  };
  // The expected key is copied from the first message, and toEqual treats a missing property like
  // an undefined one. Without this check, two messages that both lack a key would pass.
  expect(comment.idempotency_key).toEqual(expect.any(String));
  expect(posted).toEqual([comment, comment]);
});

test("the next comment can be begun while one is on its way", async () => {
  // Replaced as soon as the promise is made, since its function runs at once. Until answer is
  // called, the comment stays on its way.
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  service.answers[POST] = () => isAnswered.then(() => Response.json({ data: null }));
  await beginComment("Two weeks?");
  await userEvent.keyboard("{Enter}");
  await expect.element(field("Reply…")).toHaveAttribute("aria-disabled", "true");
  // Typed while the field is still marked as disabled. The x is taken back, which leaves "Or
  // three?".
  await userEvent.keyboard("Or threx{Backspace}e?");
  answer();
  // The pattern spans the whole text, as a plain string would also match a part of it and miss a
  // sent comment still standing in front.
  await expect.element(field("Reply…")).toHaveTextContent(/^Or three\?$/);
  await userEvent.keyboard(" Ask Ben.");
  await expect.element(field("Reply…")).toHaveTextContent(/^Or three\? Ask Ben\.$/);
});

// The preflight names someone without access, so sendComment asks before it posts the message.
// Escape cancels: nothing is posted and the text stays, but the thread was created by then, hence
// the reply field.
test("who mentions people without access decides what becomes of the comment", async () => {
  service.answers[PREFLIGHT] = {
    data: { can_share: true, requires_organization_share: false, users_without_access: [BEN] },
  };
  await beginComment("<user:ben/Ben> look");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Ben Okafor cannot access this Canvas")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(field("Reply…")).toHaveTextContent("look");
  expect(service.asked()).not.toContain(POST);

  await field("Reply…").click();
  await userEvent.keyboard("{Enter}");
  await page.getByRole("button", { name: "Add as viewer and send" }).click();
  await expect.element(field("Reply…")).toHaveTextContent("");
  // The message is the last of four bodies, after the creation and two preflights, one for each
  // Enter.
  expect((await sent()).at(-1)).toMatchObject({ share_mentioned_user_ids: ["ben"] });
});

test("a thread opens from its text, shows what others say at once, and closes with Escape", async () => {
  const anchor = select(9, 25);
  service.answers[LIST] = { data: [thread({ comment_anchor: anchor })], page_info: {} };
  await openHost();
  await expect.poll(marked).toBe("the old importer");
  editor.view.dom.querySelector<HTMLElement>("[data-comment-thread]")?.click();
  await expect.element(field("Reply…")).toHaveFocus();
  // Events can be told only once the opened thread has its stream.
  await expect.poll(streams.count).toBe(1);
  streams.newest().tell("history_end", { cursor: null });
  const created_at = "2026-11-02T10:00:00.000Z";
  const content = [{ type: "text", text: "Two weeks will do." }];
  streams.newest().tell("message_commit", { id: "m1", role: "user", user: BEN, created_at, content });
  await expect.element(page.getByRole("article")).toHaveTextContent(/Ben Okafor.*Two weeks will do\./);

  editor.commands.deleteRange({ from: 9, to: 25 });
  await expect.element(page.getByText("Original text is no longer available.")).toBeVisible();
  await field("Reply…").fill("half a thought");
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await expect.poll(() => editor.view.hasFocus()).toBe(true);

  // With the passage deleted there is no mark left to click, so the thread is reached through the
  // list. Its unsent text must have outlasted the closing.
  await page.getByRole("button", { name: "Comments: 1" }).click();
  await page.getByRole("button", { name: /Open discussion/ }).click();
  await expect.element(field("Reply…")).toHaveTextContent("half a thought");
});

// The thread's canvas_id decides: chat_1 is of memo_1 and opens, chat_2 is of memo_2 and gives
// only a notice. Either way commentThreadId leaves the address, while open=x stays.
test("an address opens a thread of its canvas only, and forgets it then", async () => {
  const anchor = select(9, 25);
  service.answers["GET /chats/chat_1"] = { data: thread({ comment_anchor: anchor }) };
  const own = await openHost("/?commentThreadId=chat_1&open=x");
  await expect.element(field("Reply…")).toBeVisible();
  await expect.poll(own.address).toBe("/?open=x");
  // Left mounted, this host's reply field would be found by the last check.
  await own.unmount();

  service.answers["GET /chats/chat_2"] = { data: thread({ id: "chat_2", canvas_id: "memo_2" }) };
  const foreign = await openHost("/?commentThreadId=chat_2");
  await expect.element(page.getByText("This discussion does not belong to this Canvas.")).toBeVisible();
  await expect.poll(foreign.address).toBe("/");
  expect(field("Reply…").elements()).toEqual([]);
});

test("whoever writes before the thread of the address is there goes on writing", async () => {
  const anchor = select(9, 25);
  let answer = (_: Response) => {};
  service.answers["GET /chats/chat_1"] = () =>
    new Promise((resolve) => {
      answer = resolve;
    });
  const host = await openHost("/?commentThreadId=chat_1");
  // Until the request has arrived, answer is still the empty function, and calling it would leave
  // the thread waiting for good.
  await expect.poll(service.asked).toContain("GET /chats/chat_1");
  editor.commands.focus("end");
  await expect.poll(() => editor.view.hasFocus()).toBe(true);
  answer(Response.json({ data: thread({ comment_anchor: anchor }) }));
  // The parameter goes once the thread has arrived. What is typed after that must still reach the
  // text, so opening the thread may not take the focus.
  await expect.poll(host.address).toBe("/");
  await userEvent.keyboard(" Or two.");
  expect(editor.getText()).toBe("We keep the old importer for a month. Or two.");
});

const said = (text: string) => [{ type: "text", text }];
// Each row holds the end of the test's name, the answer to reading the messages, and the text
// expected between the quote and "Resolved". In the third the ** signs fall away and a mention
// without a label shows its target, as in plainMessageText.
test.each<[string, unknown, string]>([
  ["was never answered", { data: [] }, "No comments yet."],
  ["can't be read", () => refuse(500), "Preview unavailable. Open discussion."],
  [
    "ends with a person",
    { data: [{ id: "m", role: "user", user: BEN, content: said("**Yes** <agent:korvel>") }] },
    "BBen OkaforYes @korvel",
  ],
  ["ends with a file", { data: [{ id: "m", role: "assistant", content: [] }] }, "KorvelAttachment"],
])("in the list a thread that %s says so", async (_, answer, text) => {
  service.answers["GET /chats/chat_1/messages"] = answer;
  const comment_anchor = { start: "", end: "", quoted_text: "the old importer" };
  const resolved = thread({ comment_anchor, archived_at: "2026-11-02T10:00:00.000Z" });
  await openView(<CommentThreadListItem thread={resolved} enabled onOpen={() => {}} />, { user: ana });
  await expect
    .element(page.getByRole("button"))
    .toHaveTextContent(`Open discussion:the old importer${text}Resolved`);
});
