/*
 * Runs the suggestion extension in a browser editor, from the request through the preview to the
 * text it leaves. Each test opens an editor with `openAt`, whose fetcher gives a set answer, and
 * then asks by command or by typing. Classes in the editor's DOM tell what is on show, and the
 * markdown tells what was really written. Answers arrive later than the request, so a preview is
 * polled for.
 */
import { ySyncPluginKey } from "@tiptap/y-tiptap";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/** An editor with the caret at "|", for which each pause brings the same answer. */
async function openAt(content: string, answer: string | null) {
  const fetchSuggestion = vi.fn(async () => ({ text: answer }));
  const extensions = createCanvasEditorExtensions({
    allowTableHeaderCells: true,
    suggestionFetcher: fetchSuggestion,
  });
  const editor = openEditor({ extensions, content });
  // The bar is found as a document position: in "We meet| today" the text begins at 1 and the bar
  // has index 7, so `place` is 8. Taking the bar out leaves that position for the caret, even in
  // an item or line that is then empty.
  let place = 0;
  editor.state.doc.descendants((node, position) => {
    const index = node.text?.indexOf("|") ?? -1;
    if (index >= 0) place = position + index;
  });
  editor.commands.deleteRange({ from: place, to: place + 1 });
  await focusEditor(editor, place);
  const find = (name: string) => editor.view.dom.querySelector<HTMLElement>(`.${name}`);
  return { editor, fetchSuggestion, find };
}

const INLINE = "suggestion-preview--inline";
const BLOCKS = "suggestion-new-content";

// Each row holds the content, the answer, the text of the inline part and of the new blocks, and
// the markdown after Tab and "!". `undefined` means that no such element is drawn. In the last row
// " two" is among the blocks because the rest of the line would join the new paragraph.
test.each([
  ["in a sentence", "We meet| today", " again", " again", undefined, "We meet again! today"],
  ["with emphasis", "We meet|", " **again**", " again", undefined, "We meet **again!**"],
  ["in bold text", "We **me|et**", "re", "re", undefined, "We **mere!et**"],
  [
    "with a list below",
    "We need|",
    " this:\n\n- One\n- Two",
    " this:",
    "OneTwo",
    "We need this:\n\n- One\n- Two!",
  ],
  ["with the next item", "- one|\n- three", "\n- two", undefined, "two", "- one\n- two!\n- three"],
  ["that ends a list", "- one|\n- two", "\n\n## More", undefined, "More", "- one\n\n## More!\n\n- two"],
  ["with a new paragraph before the rest", "One| two", ".\n\nThree", ".", "Three two", "One.\n\nThree! two"],
])("Tab takes over a text %s", async (_, content, answer, inline, blocks, after) => {
  const { editor, find } = await openAt(content, answer);
  const before = getEditorMarkdown(editor);
  editor.commands.requestSuggestion();
  await expect.poll(() => find("suggestion-preview")).not.toBeNull();
  expect(find(INLINE)?.textContent).toBe(inline);
  expect(find(BLOCKS)?.textContent).toBe(blocks);
  expect(getEditorMarkdown(editor)).toBe(before);
  // The "!" typed after Tab shows where the caret ended up: behind the suggested text and before
  // what stood there already.
  await userEvent.keyboard("{Tab}!");
  expect(getEditorMarkdown(editor)).toBe(after);
  expect(find("suggestion-preview")).toBeNull();
});

test("who may no longer write sees no suggestion that nobody has written", async () => {
  const { editor, find } = await openAt("We|", " go on");
  editor.commands.requestSuggestion();
  await expect.poll(() => find(INLINE)).not.toBeNull();
  // The preview goes without a key or a clearing command, as decorations are withheld while the
  // editor can't be edited.
  editor.setEditable(false);
  expect(find(INLINE)).toBeNull();
});

test("items that a suggestion moves are shown below it, and hidden where they stand", async () => {
  const { editor, find } = await openAt("1. one|\n2. two", "\n\n## More");
  editor.commands.requestSuggestion();
  await expect.poll(() => find("suggestion-moved-content")?.textContent).toBe("two");
  expect(find("suggestion-moved-content ol")).not.toBeNull();
  expect(find("suggestion-moving-hidden")?.textContent).toBe("two");
});

test("a pause while writing brings a suggestion, which any key but a modifier ends", async () => {
  const { editor, fetchSuggestion, find } = await openAt("We|", " go on");
  await userEvent.keyboard(" all");
  await expect.poll(() => find(INLINE)?.textContent).toBe(" go on");
  expect(fetchSuggestion.mock.lastCall).toMatchObject([{ before_cursor: "We all", after_cursor: "" }, {}]);
  await userEvent.keyboard("{Shift}");
  expect(find(INLINE)).not.toBeNull();
  await userEvent.keyboard("{Escape}");
  expect(find(INLINE)).toBeNull();
  expect(getEditorMarkdown(editor)).toBe("We all");
});

test.each([
  ["an empty line", "|\n\n- a", false],
  ["an empty item", "- a\n- |", true],
  ["the end of a line", "a|", true],
  ["a skill's description", "---\nname: a\ndescription: b|\n---\n\nc", false],
])("a continuation is asked for where there is something to go on with: %s", async (_, content, isAsked) => {
  const { editor } = await openAt(content, null);
  // The answer is null, so only the command's return value counts: it is false when no request was
  // sent.
  expect(editor.commands.requestSuggestion()).toBe(isAsked);
});

test.each([
  ["another paragraph keeps it", "Two", true],
  ["its own line ends it", "One", false],
])("a suggestion while a colleague writes: %s", async (_, line, isKept) => {
  const { editor, find } = await openAt("One|\n\nTwo", " more");
  editor.commands.requestSuggestion();
  await expect.poll(() => find(INLINE)).not.toBeNull();
  // The paragraph "One" takes up 0 to 5, so the text of "Two" begins at 6.
  const place = line === "One" ? 1 : 6;
  const theirs = editor.state.tr.insertText("x", place).setMeta(ySyncPluginKey, { isChangeOrigin: true });
  editor.view.dispatch(theirs);
  expect(find(INLINE) !== null).toBe(isKept);
});

test("an answer that comes after its line has changed is dropped", async () => {
  const { editor, fetchSuggestion, find } = await openAt("One|", null);
  // The first request gets a promise that stays open until `answer` is called, so the line can
  // become "xOne" in between.
  let answer = (_: { text: string }) => {};
  fetchSuggestion.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  editor.commands.requestSuggestion();
  editor.commands.insertContentAt(1, "x");
  answer({ text: " more" });
  // One frame lets the promise's callbacks run; without it the check would pass before the answer
  // was handled.
  await new Promise(requestAnimationFrame);
  expect(find(INLINE)).toBeNull();
});
