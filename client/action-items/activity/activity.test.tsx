/*
 * Tests in a real browser how a card shows an agent's failure and the page's view of an agent's
 * work. Each test opens an editor, fills it with cards built from plain items, and then replaces
 * them all to see what outlasts a redraw. Expectations on the page wait and try again, since React
 * and the editor draw at different times.
 */
import type { Editor } from "@tiptap/core";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { ActionItem } from "@/api/types";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import type { ActionItemActivityProps } from "@/client/editor/canvas-editor/canvas-api";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { buildActionItemNode } from "@/shared/action-items/cards/build-action-item";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import { ActionItemActivityOverlay } from "./action-item-activity-overlay";

const user = { id: "ana" } as NonNullable<ActionItem["interaction"]>["user"];
const FAILED = {
  state: "error",
  operation: "accept",
  message: "Docs is away\n\nHTTP 503",
  ...(user && { user }),
} as const;

const change = (id: string, more: Partial<ActionItem> = {}): ActionItem => ({
  id,
  action: { type: "mcp_apply_change", instructions: "Be kind", diff_to: "New" },
  interaction: FAILED,
  ...more,
});

function openCards(...items: readonly ActionItem[]): Editor {
  const cardExtensions = createCardExtensions({ handleAction: vi.fn() });
  const editor = openEditor({
    extensions: createActionItemsEditorExtensions({ cardExtensions }),
    content: null,
  });
  showCards(editor, ...items);
  return editor;
}

/**
 * Replaces the whole document and not one attribute, so that every card is a new node, as when
 * content arrives from elsewhere.
 */
function showCards(editor: Editor, ...items: readonly ActionItem[]): void {
  const { tr, doc, schema } = editor.state;
  const cards = items.map((item) => buildActionItemNode(schema, item));
  tr.replaceWith(0, doc.content.size, cards);
  editor.view.dispatch(tr.setMeta(actionItemAttrChangeMeta, true));
}

function Activity({ interaction, visible }: ActionItemActivityProps) {
  return (
    <p>
      {interaction.user?.id} {visible ? "in sight" : "folded"}
    </p>
  );
}

/**
 * A locator is looked up anew at each use, so it also finds a dialog that has been redrawn.
 */
const details = page.getByRole("dialog", { name: "Error details" });

test("a card says what failed, and its details stay open while the card is drawn anew", async () => {
  const editor = openCards(change("one"));
  await focusEditor(editor, "end");
  const caret = editor.state.selection.from;
  await expect.element(page.getByRole("status")).toHaveTextContent("The change couldn't be made");
  await userEvent.click(page.getByRole("button", { name: "Error details" }));
  await expect.element(details).toBeVisible();
  // The two parts meet without a space because the blank line between them is gone from the text.
  await expect.element(details).toHaveTextContent("Docs is awayHTTP 503");
  // Clicking inside the error must not move the caret of the document around it.
  expect(editor.state.selection.from).toBe(caret);

  // The message is part of the decoration's key, so a new text makes a new widget. The open
  // details have to carry over to it.
  showCards(editor, change("one", { interaction: { ...FAILED, message: "Docs is still away" } }));
  await expect.element(details).toHaveTextContent("Docs is still away");
  await expect.element(details).toBeVisible();

  await userEvent.keyboard("{Escape}");
  await expect.element(details).not.toBeInTheDocument();
  // The button that opened the details was replaced meanwhile, so focus has to return to its
  // successor.
  await expect.element(page.getByRole("button", { name: "Error details" })).toHaveFocus();

  showCards(editor, change("one", { interaction: null }));
  expect(page.getByRole("status").query()).toBeNull();
});

test("what the page shows of an agent's work stands in the agent's card, also in one that is drawn anew", async () => {
  // The quote and bracket in the id would end an attribute selector early if it weren't escaped.
  // The second card has no interaction and so gets no activity.
  const editor = openCards(change('a"]b'), change("two", { interaction: null }));
  const screen = await render(<ActionItemActivityOverlay editor={editor} component={Activity} />);
  const inCard = () =>
    document.getElementById('action-item-a"]b')?.querySelector("[data-action-item-activity] p");
  await expect.poll(() => inCard()?.textContent).toBe("ana in sight");

  // Swaps the cards and folds one, so the view has to follow its id and not its position.
  showCards(editor, change("two", { interaction: null }), change('a"]b', { is_collapsed: true }));
  await expect.poll(() => inCard()?.textContent).toBe("ana folded");

  await screen.rerender(<ActionItemActivityOverlay editor={editor} component={undefined} />);
  // `null` means that the card is there without the view. If the card itself were missing, the
  // result would be `undefined` and the test would fail.
  expect(inCard()).toBeNull();
});
