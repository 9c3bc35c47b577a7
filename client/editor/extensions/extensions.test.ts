/*
 * Opens editors in a real browser and checks what the extensions do together: which schema they
 * add up to, how they read markdown and pasted markup, and how they behave in shared and in long
 * documents. Each test opens editors of its own. Those about height need the imported stylesheet
 * and wait for frames, because they measure what the browser has laid out.
 */
import { getSchema } from "@tiptap/core";
import { Collaboration } from "@tiptap/extension-collaboration";
import type { Schema } from "@tiptap/pm/model";
import { prosemirrorToYXmlFragment, ySyncPluginKey } from "@tiptap/y-tiptap";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { Doc } from "yjs";
import "@/client/editor/canvas-editor/long-documents.css";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import {
  getEditorContentOptions,
  getEditorMarkdown,
  setEditorMarkdown,
} from "@/shared/document/markdown/editor-markdown";
import { readDocument } from "@/shared/document/markdown/engines";
import { actionItemsSchema, canvasSchema } from "@/shared/document/schema/document-schema";
import { createActionItemsEditorExtensions } from "./action-items-extensions";
import { createCanvasEditorExtensions } from "./canvas-extensions";

/**
 * Two schemas never share their type objects, so they are compared by names, groups, content
 * expressions, marks and attribute defaults. Sorting makes the order of the extensions irrelevant.
 * Parsing and drawing rules are left out: in these an editor may differ without losing content.
 */
function contentRules({ nodes, marks, topNodeType }: Schema) {
  const attributes = (attrs: Record<string, { default?: unknown }> = {}) =>
    Object.entries(attrs).map(([name, spec]) => [name, spec.default]);
  return {
    top: topNodeType.name,
    nodes: Object.values(nodes)
      .map(({ name, spec }) => [name, spec.group, spec.content, spec.marks, attributes(spec.attrs).sort()])
      .sort(),
    marks: Object.values(marks)
      .map(({ name, spec }) => [name, spec.excludes, attributes(spec.attrs).sort()])
      .sort(),
  };
}

test("editors know exactly what the service keeps in documents, so that none deletes another's text", () => {
  const options = { allowTableHeaderCells: true };
  const canvas = getSchema(createCanvasEditorExtensions(options));
  const actionItems = getSchema(createActionItemsEditorExtensions(options));
  expect(contentRules(canvas)).toEqual(contentRules(canvasSchema));
  expect(contentRules(actionItems)).toEqual(contentRules(actionItemsSchema));
});

test.each(["legacy", "native"] as const)(
  "the %s engine starts on markdown and takes new markdown",
  (engine) => {
    const extensions = createCanvasEditorExtensions({ markdownEngine: engine, allowTableHeaderCells: true });
    const editor = openEditor({
      extensions,
      ...getEditorContentOptions(engine, "# One\n\n- [ ] a\n\n- [x] b"),
    });
    // The blank line between the two tasks is gone: both engines have to write the list without
    // gaps.
    expect(getEditorMarkdown(editor)).toBe("# One\n\n- [ ] a\n- [x] b");
    const onTransaction = vi.fn();
    editor.on("transaction", onTransaction);
    setEditorMarkdown(editor, "| a |\n| --- |", { meta: { from: "history" } });
    // How many line breaks follow the last row is left open.
    expect(getEditorMarkdown(editor)).toMatch(/^\| a \|\n\| --- \|\n*$/);
    expect(onTransaction.mock.calls[0]?.[0].transaction.getMeta("from")).toBe("history");
  },
);

test("a heading keeps its anchor, a copy gets one of its own, and others' headings are left to them", async () => {
  const editor = openEditor({
    content: "# One\n\n#\n\n<details>\n<summary>x</summary>\n\n## Two\n\n</details>",
  });
  const anchors = () => editor.storage.tableOfContents.content.map(({ id }) => id);
  await expect.poll(anchors).toHaveLength(2);
  // The added empty string makes this stricter: the size is 3 only if both anchors differ and
  // neither is empty.
  expect(new Set([...anchors(), ""]).size).toBe(3);

  // The JSON takes the heading's attributes along, so an anchor kept there would stand in the
  // document twice.
  editor.commands.insertContentAt(0, editor.state.doc.child(0).toJSON());
  expect(anchors()).toHaveLength(3);
  expect(new Set(anchors()).size).toBe(3);

  const heading = editor.schema.node("heading", { level: 1 }, editor.schema.text("Theirs"));
  // The same mark that isFromSharedDocument reads, so the heading counts as written elsewhere. It
  // is listed, but its id stays empty.
  const remote = editor.state.tr.insert(0, heading).setMeta(ySyncPluginKey, { isChangeOrigin: true });
  editor.view.dispatch(remote);
  expect(editor.storage.tableOfContents.content[0]).toMatchObject({
    id: "",
    level: 1,
    textContent: "Theirs",
  });
});

test("a text that ends in a list gets a line below it from whoever changes it, not from each reader", () => {
  const shared = new Doc();
  const text = shared.getXmlFragment("default");
  prosemirrorToYXmlFragment(readDocument("legacy", canvasSchema, "- a"), text);
  const [ana, ben] = [1, 2].map(() =>
    openEditor({
      extensions: [
        ...createCanvasEditorExtensions({ disableUndoRedo: true, allowTableHeaderCells: true }),
        Collaboration.configure({ document: shared }),
      ],
    }),
  );
  // Position 4 is right behind the "a": list, item and paragraph each take one place before it.
  // Setting the caret changes no text, so the list is still alone afterwards.
  for (const reader of [ana, ben]) reader?.commands.setTextSelection(4);
  expect(text.length).toBe(1);
  ana?.commands.insertContent("b");
  ben?.commands.insertContent("c");
  // The list and one line. Ana's edit added the line, Ben received it as a shared change, and his
  // own edit found it there. One line from each would make 3.
  expect(text.length).toBe(2);
});

test("an arrow grows a second head, and Backspace gives the typed signs back until the caret moves", async () => {
  const editor = openEditor();
  await focusEditor(editor);
  await userEvent.keyboard("a<->");
  expect(editor.getText()).toBe("a↔");
  await userEvent.keyboard("{Backspace}");
  expect(editor.getText()).toBe("a<->");

  editor.commands.setContent("");
  await userEvent.keyboard("<->");
  // The caret ends up where it was, but it has moved: Backspace now deletes the arrow as a single
  // letter.
  editor.commands.setTextSelection(1);
  editor.commands.setTextSelection(2);
  await userEvent.keyboard("{Backspace}");
  expect(editor.getText()).toBe("");
});

test("pasted header cells are ordinary ones where an editor has no others", () => {
  const markup = "<table><tr><th>a</th></tr></table>";
  const cellOf = (allowTableHeaderCells: boolean) => {
    const editor = openEditor({ extensions: createCanvasEditorExtensions({ allowTableHeaderCells }) });
    editor.commands.setContent(markup);
    // Down from the document: table, row, cell.
    return editor.state.doc.firstChild?.firstChild?.firstChild?.type.name;
  };
  expect(cellOf(false)).toBe("tableCell");
  expect(cellOf(true)).toBe("tableHeader");
});

test("a pasted cell keeps its alignment, and no style that reaches beyond it", () => {
  const editor = openEditor({});
  editor.commands.setContent('<table><tr><td style="text-align: right; position: fixed">a</td></tr></table>');
  // The whole style is compared, so any other property that got through would show.
  expect(editor.view.dom.querySelector("td")?.style.cssText).toBe("text-align: right;");
});

test("text pasted among action items can't bring looks that hide what somebody accepts", () => {
  const { customCssClassMark: mark } = getSchema(createActionItemsEditorExtensions()).marks;
  const span = document.createElement("span");
  span.className = "fixed inset-0 bg-diff-addition";
  const rule = mark?.spec.parseDOM?.[0];
  const attributes = rule && "getAttrs" in rule && rule.getAttrs?.(span as never);
  expect(attributes).toMatchObject({ class: "bg-diff-addition" });
  // A class can also get into the attributes without being parsed from markup, from a shared
  // document for example. Drawing has to filter it as well.
  const drawn = mark?.spec.toDOM?.(mark.create({ class: "fixed" }), true);
  expect(JSON.stringify(drawn)).not.toContain("fixed");
});

test("a change that no card draws any more can be made anew", async () => {
  const recreateDeprecatedActionItem = vi.fn();
  const extensions = createActionItemsEditorExtensions({
    deprecatedActionItemBlockOptions: { recreateDeprecatedActionItem },
  });
  // With id null, the click has to fall back to the id of the issue.
  const attrs = { id: null, issue: { id: "item_1", action: { type: "issue_create" } } };
  const editor = openEditor({
    extensions,
    content: { type: "doc", content: [{ type: "actionItemBlock", attrs }] },
  });
  await userEvent.click(editor.view.dom.querySelector("button") as HTMLElement);
  expect(recreateDeprecatedActionItem).toHaveBeenCalledWith("item_1");
  expect(editor.view.dom.textContent).toBe("Loading...");
});

test("a long text stays as high as it is when many lines were written in it", async () => {
  const editor = openEditor({
    content: "<p>One</p>".repeat(150),
    editorProps: { attributes: { class: "notes-editor" } },
  });
  const { dom } = editor.view;
  // Some 1600 letters wrap over several lines, which makes a written line much higher than a
  // "One".
  const writeLine = () => editor.chain().splitBlock().insertContent("as long as this ".repeat(100)).run();
  editor.commands.setTextSelection(3);
  const countDrawn = () => dom.querySelectorAll(".just-written").length;
  while (countDrawn() < 100) writeLine();
  let height: number;
  let drawn: number;
  // Writes on until the number of marked lines stops growing. That happens once more than 200 are
  // marked and the next line drops those further than 100 away. The height is from just before
  // that line.
  do {
    drawn = countDrawn();
    await new Promise(requestAnimationFrame);
    // Callbacks run before their frame is laid out, so only the second one finds the first frame's
    // layout done.
    await new Promise(requestAnimationFrame);
    height = dom.offsetHeight;
    writeLine();
  } while (countDrawn() > drawn);
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  expect(dom.offsetHeight).toBeGreaterThanOrEqual(height);
});

test("the lines around whoever writes in a long text are kept ready, also among blank ones and after hundreds", () => {
  const editor = openEditor();
  editor.commands.setContent({ type: "doc", content: Array(150).fill({ type: "paragraph" }) });
  const { dom } = editor.view;
  const isReady = (line: number) => dom.children[line]?.className.includes("just-written");
  // An empty paragraph takes two places, so 101 lies in the line with index 50, and the first
  // split puts the caret into 51.
  editor.commands.setTextSelection(101);
  editor.commands.splitBlock();
  expect(isReady(editor.state.selection.$head.index(0))).toBe(true);
  for (let line = 0; line < 300; line++) {
    editor.commands.splitBlock();
    const place = editor.state.selection.$head.index(0);
    // Checks the caret's line and one 90 above it, which is within the 100 that are kept. Near the
    // start this stops at 51, as the lines further up weren't written.
    expect([place, Math.max(place - 90, 51)].every(isReady)).toBe(true);
  }
  expect(isReady(60)).toBe(false);
});

test("a list in a long text stays as high as it is when somebody writes a line beside it", async () => {
  const editor = openEditor({
    ...getEditorContentOptions("legacy", `One\n\n- Two\n\n${"Three\n\n".repeat(150)}`),
    editorProps: { attributes: { class: "notes-editor prose" } },
  });
  const { dom } = editor.view;
  const below = () => dom.querySelector("ul")?.nextElementSibling?.getBoundingClientRect().top ?? 0;
  // Measured from the list's first line to the block below it, so a new line above moves both ends
  // alike.
  const distance = () => below() - (dom.querySelector("ul p")?.getBoundingClientRect().top ?? 0);
  // Until it is drawn its height is a guess.
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  const before = distance();
  // Position 4 is the end of "One". The list itself doesn't change, but it is marked as a
  // neighbour of the new line.
  editor.chain().setTextSelection(4).splitBlock().run();
  expect(dom.querySelector("ul")?.className).toContain("just-written");
  expect(distance()).toBeCloseTo(before, 1);
});
