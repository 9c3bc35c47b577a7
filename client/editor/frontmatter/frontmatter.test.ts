/*
 * Runs the frontmatter's views and plugins in real editors in a browser, with keys, pastes and
 * clicks. Most checks compare the document's Markdown before and after, others look at the drawn
 * panel or the error lines. The canvas type that inCanvas sets decides which form an editor shows.
 */
import type { EditorOptions } from "@tiptap/core";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { Canvas, FrontmatterError } from "@/api/types";
import type { CanvasApiCallbacks } from "@/client/editor/canvas-editor/canvas-api";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { openTogether } from "@/client/testing/open-together";
import { getEditorMarkdown, setEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

const SKILL = "---\nname: review\ndescription: Reviews a change\n---\n\nSteps";
const WIKI = "---\nkind: topic\nclaims:\n  - slug: a\n---\n\nText";

/**
 * The API has to be in the storage before the editor is created, because the node view asks for
 * the canvas type when it first draws the frontmatter.
 */
function inCanvas(
  canvas_type: Canvas["canvas_type"],
  callbacks: Partial<CanvasApiCallbacks> = {},
): Pick<EditorOptions, "onBeforeCreate"> {
  return {
    onBeforeCreate: ({ editor }) => {
      editor.storage.canvasApi = {
        canvas: { id: "memo_1", canvas_type },
        config: { userCanEditCanvas: true, isDesktopClient: false, apiBaseUrl: "", webBaseUrl: "" },
        api: { onError: vi.fn(), ...callbacks },
      };
    },
  };
}

test("a skill's fields are written in place, and no key takes them away", async () => {
  const editor = openEditor({ content: SKILL, ...inCanvas("skill") });
  await focusEditor(editor, "start");
  await userEvent.keyboard("code {Enter}");
  expect(getEditorMarkdown(editor)).toBe(SKILL.replace("review", "code review"));
  // The selection covers the fields as well as the text, so frontmatterProtection refuses the
  // whole edit and even "Steps" stays. Setting the Markdown below may replace the fields all the
  // same.
  editor.commands.selectAll();
  await userEvent.keyboard("{Delete}x");
  expect(getEditorMarkdown(editor)).toBe(SKILL.replace("review", "code review"));
  setEditorMarkdown(editor, "Another version");
  expect(getEditorMarkdown(editor)).toBe("Another version");
});

// Position 1 is the start of "One", where a frontmatter may begin the document. Position 4 is its
// end, so the lines become a code block. In SKILL the name's text starts at 2 and "review" has six
// letters, so 8 is the end of the field; what is pasted there shrinks to the one line "a b Text".
test.each([
  ["at the head of a text", "One", 1, "---\nname: a\ndescription: b\nk: 1\n---\n\nTextOne"],
  ["further down", "One", 4, "One\n\n```yaml\nname: a\ndescription: b\nk: 1\n```\n\nText"],
  ["into a field", SKILL, 8, SKILL.replace("review", "reviewa b Text")],
])("a frontmatter that is pasted %s", (_, content, position, expected) => {
  const extensions = createCanvasEditorExtensions({ markdownEngine: "native", allowTableHeaderCells: true });
  const editor = openEditor({ content, extensions });
  editor.commands.setTextSelection(position);
  const clipboardData = new DataTransfer();
  clipboardData.setData("text/plain", "---\nname: a\ndescription: b\nk: 1\n---\n\nText");
  editor.view.dom.dispatchEvent(
    new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true }),
  );
  expect(getEditorMarkdown(editor)).toBe(expected);
});

// Ben's change reaches Ana as a transaction from the shared document. Her protection plugin has to
// let it pass, or her editor would no longer show what both share.
test("what others did to a skill's fields counts here too", () => {
  const [ana, ben] = openTogether(inCanvas("skill"), inCanvas("skill"));
  if (!ana || !ben) throw new Error("Nobody is there");
  setEditorMarkdown(ana.editor, SKILL);
  setEditorMarkdown(ben.editor, "Plain text");
  expect(getEditorMarkdown(ana.editor)).toBe("Plain text");
});

test("what a page says about itself opens on a press, and nobody writes into it unseen", async () => {
  const editor = openEditor({ content: WIKI, ...inCanvas("wiki") });
  const panel = () => editor.view.dom.querySelector("details") as HTMLDetailsElement;
  // The text joins the parts of the summary without spaces: "Wiki", "topic", "·" and "1 claim".
  expect(panel().querySelector("summary")?.textContent).toBe("Wikitopic·1 claim");
  await focusEditor(editor, "start");
  await userEvent.keyboard("The ");
  expect(getEditorMarkdown(editor)).toBe(WIKI.replace("Text", "The Text"));

  await userEvent.click(panel().querySelector("summary") as HTMLElement);
  await expect.poll(() => panel().open).toBe(true);
  expect(editor.view.hasFocus()).toBe(true);
  // The toggle event comes a little after the press. The next step needs the stored state: this
  // canvas offers no claims panel, so the new node makes ProseMirror build another panel, which
  // opens only if the storage says so.
  await expect.poll(() => editor.storage.frontmatter.isPanelOpen).toBe(true);
  const { hiddenFields } = editor.state.doc.firstChild?.attrs ?? {};
  editor.view.dispatch(editor.state.tr.setNodeAttribute(0, "hiddenFields", { ...hiddenFields, claims: [] }));
  expect(panel().textContent).toContain("Wikitopic");
  expect(panel().querySelector("[data-wiki-claim-count]")).toBeNull();
  expect(panel().open).toBe(true);
});

test("a skill's errors stand under their field, and one pause makes one request", async () => {
  const answer: { errors: FrontmatterError[] } = {
    errors: [
      { field: "name", message: "Too short" },
      { field: "name", message: "Not unique" },
      { field: "version", message: "Missing" },
    ],
  };
  const validateSkillFrontmatter = vi.fn(async () => answer);
  const editor = openEditor({ content: SKILL, ...inCanvas("skill", { validateSkillFrontmatter }) });
  const errors = () =>
    [...editor.view.dom.querySelectorAll("[role=status]")].map(({ textContent }) => textContent);
  // Both edits fall into one pause. The second stops the timer of the first, so a single request
  // goes out. The error for "version" is never drawn, as no field has that key.
  editor.commands.insertContentAt(2, "a");
  editor.commands.deleteRange({ from: 2, to: 3 });
  await expect.poll(errors).toEqual(["Too short", "Not unique"]);
  expect(validateSkillFrontmatter).toHaveBeenCalledOnce();
  const field = editor.view.dom.querySelector("[data-frontmatter-field=name]");
  expect(field?.nextElementSibling?.textContent).toBe("Too short");

  answer.errors = [];
  // The "!" goes to the end of the text and leaves the frontmatter node as it was. Only the "b" in
  // the name asks again, which makes two requests in all, and the empty answer clears the lines.
  editor.commands.insertContentAt(editor.state.doc.content.size - 1, "!");
  editor.commands.insertContentAt(2, "b");
  await expect.poll(errors).toEqual([]);
  expect(validateSkillFrontmatter).toHaveBeenCalledTimes(2);
});
