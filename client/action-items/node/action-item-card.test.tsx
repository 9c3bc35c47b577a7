/*
 * Runs the action item editor in a real browser and checks how cards behave under typing, pasting,
 * folding, copying and changes from elsewhere. The tests build items with `automation`, turn them
 * into cards with openCards and act through keys, clicks or transactions. Most then read the items
 * back with itemsOf, which goes by way of markdown and so shows what would be stored; others look
 * at the document or the elements on the page.
 */
import type { Editor } from "@tiptap/core";
import { Plugin } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ActionItem } from "@/api/types";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { parseActionItemsMarkdown, serializeActionItems } from "@/shared/action-items/action-item-markdown";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";

/**
 * `more` is laid over the top level, so an `action` in it replaces the whole action and isn't
 * merged. The prompt is a list with "*", which tells an untouched prompt from one written anew
 * with "-".
 */
const automation = (id: string, more: Partial<ActionItem> = {}): ActionItem => ({
  id,
  action: { type: "agent_upsert", name: `Name of ${id}`, prompt: `* Prompt of ${id}`, enabled: true },
  ...more,
});

function openCards(...items: readonly ActionItem[]): Editor {
  const cardExtensions = createCardExtensions({ handleAction: vi.fn() });
  return openEditor({
    extensions: createActionItemsEditorExtensions({ cardExtensions }),
    content: serializeActionItems(items),
  });
}

/**
 * Goes through the markdown and back, so a change that shows on the page but doesn't get into the
 * text is noticed.
 */
const itemsOf = (editor: Editor) => parseActionItemsMarkdown(getEditorMarkdown(editor));

/**
 * Throws instead of returning null, so that a card that is gone fails the test with its id.
 */
function cardElement(id: string): HTMLElement {
  const element = document.getElementById(`action-item-${id}`);
  if (!element) throw new Error(`No card of ${id}`);
  return element;
}

/**
 * The first text field in a card is its name. Without such a field the card itself is taken.
 */
function nameField(id: string): HTMLElement {
  return cardElement(id).querySelector<HTMLElement>(".zr_text") ?? cardElement(id);
}

test("what people write in a card goes into its item, and nothing else changes", async () => {
  const editor = openCards(automation("one"), automation("two"));
  await focusEditor(editor);
  await userEvent.click(nameField("two"));
  // A click may put the caret anywhere in the name; End makes sure that the letters are added
  // behind it.
  await userEvent.keyboard("{End}, weekly");
  const [one, two] = itemsOf(editor);
  expect(one).toEqual(automation("one"));
  expect(two?.action).toEqual({ ...automation("two").action, name: "Name of two, weekly" });
});

test("all of a field is selected, and written anew", async () => {
  const editor = openCards(automation("one"));
  // Two positions in, the caret stands inside the name. Selecting all must stop at the field's
  // borders, or "Weekly" would replace the prompt as well.
  await focusEditor(editor, editor.view.posAtDOM(nameField("one"), 0) + 2);
  await userEvent.keyboard("{Control>}a{/Control}Weekly");
  await userEvent.click(page.getByText("Prompt of one"));
  await userEvent.keyboard("{Control>}a{/Control}Count");
  // The list item outlives the selection, so "Count" is still a list entry. An edited prompt is
  // written with "-", whereas one that nobody touched keeps its "*".
  const action = { ...automation("one").action, name: "Weekly", prompt: "- Count" };
  expect(itemsOf(editor)).toEqual([{ id: "one", action }]);
});

test("whoever pastes a table goes on writing in the same field", async () => {
  const editor = openCards(automation("one"), automation("two"));
  // "Prompt of one" has 13 letters and spaces, so the caret stands at its end.
  await focusEditor(editor, editor.view.posAtDOM(page.getByText("Prompt of one").element(), 0) + 13);
  editor.view.pasteHTML("<table><tr><th>Day</th></tr><tr><td>Mon</td></tr></table>");
  await userEvent.keyboard("day");
  // The caret has to end up in the last cell: "Mon" and the typed "day" make "Monday". Had it
  // slipped into the next card, the second item would differ.
  expect(itemsOf(editor)[0]?.action.prompt).toContain("Monday");
  expect(itemsOf(editor)[1]).toEqual(automation("two"));
});

test("whoever pastes a picture over a text can go on writing, and take it back", async () => {
  const editor = openCards(automation("one"));
  await focusEditor(editor, editor.view.posAtDOM(page.getByText("Prompt of one").element(), 0) + 3);
  await userEvent.keyboard("{Control>}a{/Control}");
  editor.view.pasteHTML('<img src="https://pictures.example/a.png">');
  await userEvent.keyboard("Below");
  // The picture replaces the whole text, and "Below" gets a paragraph of its own after it.
  expect(itemsOf(editor)[0]?.action.prompt).toMatch(/^!\[.*a\.png\)\n\nBelow$/);
  // The caret leaves the prompt first, so undoing has to work from another place too. Three undos
  // must then bring back the item exactly, with "*" for its list.
  editor.commands.setTextSelection(editor.view.posAtDOM(page.getByText("New automation").element(), 0));
  await userEvent.keyboard("{Control>}zzz{/Control}");
  expect(itemsOf(editor)).toEqual([automation("one")]);
});

test("a long text with headings is pasted into a card", async () => {
  const editor = openCards(automation("one"));
  await focusEditor(editor, editor.view.posAtDOM(page.getByText("Prompt of one").element(), 0) + 3);
  await userEvent.keyboard("{Control>}a{/Control}");
  // Heading and paragraphs are more than the single list entry they replace; the prompt has to
  // take them as blocks.
  editor.view.pasteHTML(`<h2>Plan</h2>${"<p>Word by word</p>".repeat(50)}`);
  expect(itemsOf(editor)[0]?.action.prompt).toMatch(/^## Plan\n\nWord by word\n/);
});

test("an item that says not what it is about is left out, and the others are there", () => {
  // Keeps the errors that broken items may cause out of the test's output.
  vi.spyOn(console, "error").mockImplementation(() => {});
  const { action: _, ...withoutAction } = automation("one");
  // Two kinds of broken item: the first is valid JSON without an action, the second isn't JSON at
  // all. Neither may take the intact item after them along.
  const broken = `\`\`\`\`json:issue\n${JSON.stringify(withoutAction)}\n\`\`\`\`\n\n\`\`\`\`json:issue\n{ no\n\`\`\`\``;
  const editor = openEditor({
    extensions: createActionItemsEditorExtensions({
      cardExtensions: createCardExtensions({ handleAction: vi.fn() }),
    }),
    content: `${broken}\n\n${serializeActionItems([automation("two")])}`,
  });
  expect(itemsOf(editor).map(({ id }) => id)).toEqual(["two"]);
});

test("an item that was copied as rendered markdown becomes a card again", () => {
  const editor = openCards();
  const html = document.createElement("pre");
  const code = html.appendChild(document.createElement("code"));
  // Rendered markdown keeps the language of a fenced block in this class, here the `json:issue`
  // that also opens an item's block.
  code.className = "language-json:issue";
  // Set as text, so that outerHTML escapes whatever in the JSON would otherwise be read as markup.
  code.textContent = JSON.stringify(automation("one"), null, 2);
  editor.commands.insertContent(html.outerHTML);
  expect(itemsOf(editor)).toEqual([automation("one")]);
});

test("the icon folds a card, its name doesn't, and the item remembers it", async () => {
  const editor = openCards(automation("one"));
  const card = cardElement("one");
  // Clicking the name is how people begin to write in it, so it must leave the card open.
  await userEvent.click(card.querySelector(".zr_card_name") ?? card);
  expect(card.className).not.toContain("zr_action_item_collapsed");
  const handle = card.querySelector<HTMLElement>(".collapse-trigger") ?? card;
  await userEvent.click(handle);
  expect(card.className).toContain("zr_action_item_collapsed");
  expect(handle.dataset.editorTooltip).toBe("Expand");
  expect(itemsOf(editor)[0]?.is_collapsed).toBe(true);
  // The icon works by keys as well. Unfolding is stored as false; the field isn't removed.
  handle.focus();
  await userEvent.keyboard("{Enter}");
  expect(itemsOf(editor)[0]?.is_collapsed).toBe(false);
});

test("keys on a card's icon don't reach the text that was written in before", async () => {
  const editor = openCards(automation("one"), automation("two"));
  await focusEditor(editor, editor.view.posAtDOM(nameField("one"), 0));
  // Selects the four letters of "Name" in the first card. If Backspace or Delete got through to
  // the editor, they would be gone.
  editor.commands.setTextSelection({
    from: editor.state.selection.from,
    to: editor.state.selection.from + 4,
  });
  const handle = cardElement("two").querySelector<HTMLElement>(".collapse-trigger");
  handle?.focus();
  await userEvent.keyboard("{Backspace}{Delete}{Tab}");
  expect(itemsOf(editor)).toEqual([automation("one"), automation("two")]);
  // Tab must do its usual work and go to the next control, which is still in the second card.
  expect(cardElement("two").contains(document.activeElement)).toBe(true);
});

test("who may only read folds a card for themselves", async () => {
  const editor = openCards(automation("one"));
  editor.setEditable(false);
  const card = cardElement("one");
  await userEvent.click(card.querySelector(".collapse-trigger") ?? card);
  expect(card.className).toContain("zr_action_item_collapsed");
  // The card is folded on the page alone: the item has no `is_collapsed`, so nobody else sees it
  // folded.
  expect(itemsOf(editor)).toEqual([automation("one")]);
});

test("no key changes what only is to be read", async () => {
  const accepted = automation("one", { result: { status: "accepted" } });
  // The target chat adds a label to the card, so that the loop tries a text that isn't a field as
  // well as the name and the prompt.
  const editor = openCards({ ...accepted, action: { ...accepted.action, target_chat_id: "chat_1" } });
  const before = editor.state.doc;
  for (const text of ["Target Chat:", "Name of one", "Prompt of one"]) {
    const field = page.getByText(text, { exact: true });
    await focusEditor(editor, editor.view.posAtDOM(field.element(), 0) + 2);
    await userEvent.keyboard("{Enter}x{Backspace}{Delete}{Control>}b{/Control}");
    // The string shows nodes, texts and marks, so a split paragraph, a letter and bold type would
    // each be noticed. The second argument names the field that failed.
    expect(editor.state.doc.toString(), text).toBe(before.toString());
  }
});

test("a key over several fields or cards destroys none of them", async () => {
  const editor = openCards(automation("one"), automation("two"));
  await focusEditor(editor);
  const before = editor.state.doc;
  const [from, to] = ["one", "two"].map((id) => editor.view.posAtDOM(nameField(id), 0) + 2);
  // The first range runs from one card's name into the other's. The second stays nearer: from the
  // third letter, "Name of one" has 9 left, so 20 positions reach beyond the name.
  for (const range of [
    { from: from ?? 0, to: to ?? 0 },
    { from: from ?? 0, to: (from ?? 0) + 20 },
  ]) {
    editor.commands.setTextSelection(range);
    await userEvent.keyboard("{Delete}x");
    // Compares attributes too, unlike the string used above.
    expect(editor.state.doc.eq(before)).toBe(true);
  }
});

test("copied cards are the texts that people wrote there", () => {
  const editor = openCards(automation("one"), automation("two"));
  editor.commands.selectAll();
  const { text } = editor.view.serializeForClipboard(editor.state.selection.content());
  // Labels and buttons of the cards are left out; just names and prompts are copied, with blank
  // lines between them.
  expect(text).toBe("Name of one\n\n- Prompt of one\n\nName of two\n\n- Prompt of two");
});

test("an update that changes nothing is shown as a mention of its issue, until somebody edits it", async () => {
  const issue = { title: "Status page", priority: "high" };
  // Title and priority are the same in the update and in the issue it refers to, so there is
  // nothing to accept.
  const update = { type: "issue_update", ...issue, issue_reference: { ...issue, identifier: "PLA-1" } };
  const editor = openCards({ id: "one", action: update }, automation("two"));
  await focusEditor(editor);
  const isReference = () => cardElement("one").classList.contains("issue-reference");
  const offers = (action: string) =>
    cardElement("one").querySelector(`[data-action="${action}"]`)?.checkVisibility();
  // The accept button is there but hidden: without one, `offers` would give undefined, not false.
  // Rejecting stays possible.
  expect([isReference(), offers("accept"), offers("reject")]).toEqual([true, false, true]);
  await userEvent.click(nameField("one"));
  await userEvent.keyboard("{End} for all");
  expect([isReference(), offers("accept")]).toEqual([false, true]);
});

test("nobody writes in a card while it is being decided on", async () => {
  const running = automation("one", { interaction: { state: "running", operation: "accept" } });
  const editor = openCards(running, automation("two"));
  // The second card is the counter-check: its "x" arrives in front of the name, so the first card
  // stays as it was because it is locked, and not because the keys went nowhere.
  for (const id of ["one", "two"]) {
    await focusEditor(editor, editor.view.posAtDOM(nameField(id), 0));
    await userEvent.keyboard("x");
  }
  expect(itemsOf(editor).map(({ action }) => action.name)).toEqual(["Name of one", "xName of two"]);
  // The page is checked as well, since the browser could show a letter that the document refused.
  expect(nameField("one").textContent).toBe("Name of one");
});

test("a card is busy while something is done with it, and shows what failed", () => {
  const failed = { state: "error", operation: "accept", message: "Linear is away" } as const;
  const running = { state: "running", operation: "accept" } as const;
  // One card for each state: the running operation gives the text and the busy mark, the failed
  // one is named on its card.
  openCards(automation("one", { interaction: running }), automation("two", { interaction: failed }));
  expect(cardElement("one").dataset.loadingText).toBe("Accepting...");
  expect(cardElement("one").ariaBusy).toBe("true");
  expect(cardElement("two").dataset.failedOperation).toBe("accept");
});

test("a card that somebody discards under another's pointer takes no other card along", async () => {
  const editor = openCards(automation("one"), automation("two"));
  const mark = () => Decoration.widget(0, () => document.createElement("span"));
  // Made anew with each state, so that each transaction draws the document again.
  editor.registerPlugin(
    new Plugin({ props: { decorations: ({ doc }) => DecorationSet.create(doc, [mark()]) } }),
  );
  // The pointer stays on the first card while that is taken away, which is the case that matters
  // here.
  await userEvent.hover(cardElement("one"));
  const { tr, doc } = editor.state;
  // The first card begins at 0 and is as long as its nodeSize, so this range covers it and nothing
  // of the second.
  editor.view.dispatch(tr.delete(0, doc.child(0).nodeSize).setMeta(actionItemAttrChangeMeta, true));
  // Counts the cards on the page, because the document could be right while the drawn cards are
  // not.
  expect([...document.querySelectorAll(".zr_action_item")].map(({ id }) => id)).toEqual(["action-item-two"]);
});

test("letters typed while somebody else's press is under way stand in the card when it was refused", async () => {
  const editor = openCards(automation("one"), automation("two"));
  // Plays the part of somebody else: the first card begins at position 0, and its loading text is
  // what locks and frees it.
  const setProgress = (loadingText: string | null) =>
    editor.view.dispatch(
      editor.state.tr.setNodeAttribute(0, "loadingText", loadingText).setMeta(actionItemAttrChangeMeta, true),
    );
  await focusEditor(editor);
  await userEvent.click(nameField("one"));
  await userEvent.keyboard("{End}, we");
  setProgress("Accepting...");
  await userEvent.keyboard("ekl");
  // The letters "ekl" are typed while the card is locked, so the item must still end in "we".
  expect(itemsOf(editor)[0]?.action).toMatchObject({ name: "Name of one, we" });
  setProgress(null);
  await userEvent.keyboard("y");
  // Once the card is free, the held letters come in before the new one: "we", "ekl" and "y" make
  // "weekly".
  expect(itemsOf(editor)[0]?.action).toMatchObject({ name: "Name of one, weekly" });
});
