/*
 * Tests mentions in a real browser, from typing a name to the Markdown that results. The first
 * tests go through write, which opens an editor with a fake people service and the mention menu,
 * and then type with real key presses. The later ones skip the menu: they hold a PendingMention
 * directly or insert links as HTML. Where several windows share a document, openTogether connects
 * them, and the outcome is compared as Markdown.
 */
import type { Editor, EditorOptions } from "@tiptap/core";
import { EditorContent } from "@tiptap/react";
import { getDefaultStore } from "jotai";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { featuresConfigAtom, RESET_FEATURES } from "@/client/core/features/features-store";
import type { CanvasApi, CanvasApiCallbacks } from "@/client/editor/canvas-editor/canvas-api";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { openTogether, type TogetherWindow } from "@/client/testing/open-together";
import { openView } from "@/client/testing/open-view";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { PendingMention } from "./pending-mention";
import { UserMentionMenu } from "./user-mention-menu";

/**
 * Ben comes first here, yet the first test expects Ana on top, so the list can't simply keep the
 * order of the answer.
 */
const PEOPLE = [
  { id: "user_ben", full_name: "Ben Okafor", email: "ben@example.com" },
  { id: "user_ana", full_name: "Ana Ruiz", email: "ana@example.com" },
];
/**
 * Goes into the editor's storage, where isMentionTypeOn reads it. The menu reads its own setting
 * from the features store, which beforeEach fills.
 */
const FEATURES = {
  inline_chat_change_proposals: false,
  canvas_user_mentions: true,
  canvas_audience_mentions: true,
};

const nextFrame = () => new Promise(requestAnimationFrame);

function listOf(data: unknown[]) {
  return { data, page_info: { end_cursor: null, has_next_page: false } };
}

// The default store outlives a test, so it is set afresh before each one.
beforeEach(() => {
  const features = { canvas_audience_mentions: true };
  getDefaultStore().set(featuresConfigAtom, {
    ...RESET_FEATURES,
    snapshot: { ...RESET_FEATURES.snapshot, features },
  });
});

async function write(content: string, callbacks: Partial<CanvasApiCallbacks> = {}) {
  const service = fakeService({
    "GET /users": ({ url }: Request) => {
      // Lower case on both sides, so "ben o" finds "Ben Okafor".
      const query = new URL(url).searchParams.get("query")?.toLowerCase() ?? "";
      return Response.json(listOf(PEOPLE.filter((each) => each.full_name.toLowerCase().includes(query))));
    },
    "GET /groups": listOf([]),
  });
  // A test's callbacks come last and so replace the defaults.
  const canvasApi = {
    canvas: null,
    config: { userCanEditCanvas: true, isDesktopClient: false, apiBaseUrl: "", webBaseUrl: "" },
    api: { onError: vi.fn(), userMentionMenu: UserMentionMenu, ...callbacks },
  } satisfies CanvasApi;
  const editor = openEditor({
    content,
    extensions: createCanvasEditorExtensions({ allowTableHeaderCells: true }),
    // The storage has to be filled before the editor is created, so that its first content already
    // meets these settings.
    onBeforeCreate: ({ editor: { storage } }) => Object.assign(storage, { canvasApi, features: FEATURES }),
  });
  const screen = await openView(<EditorContent editor={editor} />);
  // Key presses go to whatever has the focus, and the typed text belongs behind the given content.
  await focusEditor(editor, "end");
  return {
    editor,
    screen,
    service,
    api: canvasApi.api,
    options: screen.getByRole("option"),
    // A function, so that expect.poll reads the document anew at each try.
    text: () => getEditorMarkdown(editor),
  };
}

test("a name behind an at sign finds its person, who takes its place", async () => {
  const { screen, options, text } = await write("Ask ");
  await userEvent.keyboard(" @");
  await expect.element(options.first()).toHaveTextContent("Ana Ruiz");
  // From the first option, ArrowUp goes round to the last.
  await userEvent.keyboard("{ArrowUp}");
  await expect.element(screen.getByRole("option", { selected: true })).toHaveTextContent("everyone");
  // The query may hold a space, so a first name and the start of a surname narrow the list
  // together.
  await userEvent.keyboard("ben o");
  await expect.element(screen.getByRole("option", { selected: true })).toHaveTextContent("Ben Okafor");
  await userEvent.keyboard("{Enter}");
  await expect.poll(text).toBe("Ask [@Ben Okafor](/users/user_ben)");
  // No space is typed: the one before "now" was put in together with the mention.
  await userEvent.keyboard("now");
  expect(text()).toBe("Ask [@Ben Okafor](/users/user_ben) now");
  await expect.element(options.first()).not.toBeInTheDocument();
});

test("writing goes on behind a mention that a dialog was asked about", async () => {
  // A button can take the focus without a tabindex, which the role alone wouldn't give it.
  const dialog = document.createElement("button");
  dialog.role = "alertdialog";
  document.body.append(dialog);
  onTestFinished(() => dialog.remove());
  const { text } = await write("", {
    // Takes the focus as a dialog would and keeps it for a frame, so that the mention goes in
    // while the editor is without it.
    async onMentionSelected(_option, insert) {
      dialog.focus();
      await nextFrame();
      insert();
    },
  });
  await userEvent.keyboard("@ben o");
  await expect.element(page.getByRole("option", { selected: true })).toHaveTextContent("Ben Okafor");
  await userEvent.keyboard("{Enter}");
  await expect.poll(text).toBe("[@Ben Okafor](/users/user_ben)");
  // The focus must have come back before typing, or "now" would go to the button.
  await expect.element(page.getByRole("textbox")).toHaveFocus();
  await userEvent.keyboard("now");
  expect(text()).toBe("[@Ben Okafor](/users/user_ben) now");
});

test("a name that nobody has is text, and Escape closes the list until the next letter", async () => {
  const { options, text } = await write("");
  await userEvent.keyboard("@");
  await expect.element(options.first()).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(options.first()).not.toBeInTheDocument();
  // Of the names on offer only "Ben Okafor" has a "b", hence one option.
  await userEvent.keyboard("b");
  await expect.poll(() => options.elements().length).toBe(1);
  // Nobody is called so, but the name may be a typing error.
  await userEvent.keyboard("x");
  await expect.poll(() => options.elements().length).toBe(0);
  await userEvent.keyboard("{Backspace}");
  await expect.poll(() => options.elements().length).toBe(1);
  // With no option left, Enter begins a new paragraph instead of choosing somebody.
  await userEvent.keyboard("x noon{Enter}Rome");
  await expect.poll(text).toBe("@bx noon\n\nRome");
});

test("a search that failed is tried again with Enter", async () => {
  const { screen, service, options } = await write("");
  // Kept, so that the retry can succeed with the usual answer.
  const answer = service.answers["GET /users"];
  service.answers["GET /users"] = () => refuse(403);
  await userEvent.keyboard("@ben");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Could not load people");
  service.answers["GET /users"] = answer;
  await userEvent.keyboard("{Enter}");
  await expect.element(options.first()).toHaveTextContent("Ben Okafor");
});

const withMentions: EditorOptions["onBeforeCreate"] = ({ editor }) => {
  editor.storage.features = FEATURES;
};

function hold(editor: Editor, name: string): PendingMention {
  const from = editor.state.doc.textContent.indexOf(name) + 1;
  const node = editor.schema.nodeFromJSON({
    type: "zr_user_mention",
    attrs: { userId: "user_ben", label: "Ben" },
  });
  return new PendingMention(editor, node, { from, to: from + name.length });
}

test("a mention finds its place after others wrote around it, and gives up when its text was changed", () => {
  const [ana, ben] = openTogether({}, {}) as [TogetherWindow, TogetherWindow];
  ana.editor.commands.insertContent("Ask @ben today");
  // The first keeps its text throughout; the second, at 10 to 15, is about to be split.
  const [mention, changed] = [hold(ana.editor, "@ben"), hold(ana.editor, "today")];
  // The later position goes first, as the insertion at 1 would shift it. Position 14 lies before
  // the "y" of "today".
  ben.editor.commands.insertContentAt(14, "!");
  ben.editor.commands.insertContentAt(1, "Please: ");
  expect(getEditorMarkdown(ana.editor)).toBe("Please: Ask @ben toda!y");
  // "toda!y" is no longer the text that was held, so nothing is put in.
  expect([changed.isStillIntact(), changed.insert()]).toEqual([false, false]);
  // The second call finds the mention already inserted and changes nothing.
  expect([mention.insert(), mention.insert()]).toEqual([true, false]);
  expect(getEditorMarkdown(ben.editor)).toBe("Please: Ask [@Ben](/users/user_ben) toda!y");
});

const MENTION_LINK = '<a href="/users/user_ana">@Ana</a>';

// The last two cases stay links: one address has capitals in its id, and the other text doesn't
// begin with "@".
test.each([
  [MENTION_LINK, "user_ana"],
  ['<a href="#group:group_1">@Ops</a>', "group_1"],
  ['<a href="/users/user_ANA">@Ana</a>', undefined],
  ['<a href="/users/user_ana">Ask @Ana</a>', undefined],
])("%s names %s", (html, target) => {
  const editor = openEditor({ onBeforeCreate: withMentions });
  editor.commands.insertContent(html);
  // A user mention has userId and an audience mention has target. A text node has neither, which
  // gives undefined for a link that stayed.
  const { userId, target: audience } = editor.state.doc.firstChild?.firstChild?.attrs ?? {};
  expect(userId ?? audience).toBe(target);
});

test("a link from outside becomes one mention, made by a window that may write", async () => {
  // Only these two are faked; animation frames and promises run as usual.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const options = { onBeforeCreate: withMentions };
  // The first and the last window may not write. The link is inserted through the last, so the
  // mention has to come from one of the two between.
  const windows = openTogether({ ...options, editable: false }, options, options, { editable: false });
  const changes = windows.map(({ document }) => {
    const onUpdate = vi.fn();
    // Updates with a string as their origin are left out of the count.
    document.on("update", (_, origin) => typeof origin !== "string" && onUpdate());
    return onUpdate;
  });
  // A text can come in without anybody who writes it.
  windows.at(-1)?.editor.commands.insertContent(MENTION_LINK);
  await vi.advanceTimersByTimeAsync(5000);
  vi.useRealTimers();
  for (const { editor } of windows) expect(getEditorMarkdown(editor)).toBe("[@Ana](/users/user_ana)");
  // Had both writing windows converted the link, two mentions would stand side by side.
  const mentions = windows[0]?.editor.state.doc.firstChild?.childCount;
  expect(mentions).toBe(1);
  // The first window shows the mention but has made no counted update of its own.
  expect(changes[0]).not.toHaveBeenCalled();
});
