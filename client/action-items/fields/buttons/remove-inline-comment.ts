/*
 * Removes one inline comment from a review card by building the whole card anew. The current
 * fields are first read back into an item, the comment is cut from that item, and the new card
 * replaces the old one in a single transaction. Focus is set last, since the pressed button goes
 * with the old card.
 */
import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { buildActionItemCardContent } from "@/shared/action-items/cards/build-action-item";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import {
  type IconButtonFieldAttributes,
  iconButtonField,
} from "@/shared/document/schema/action-items/button-nodes";
import { findEnclosingItem } from "@/shared/document/schema/action-items/enclosing-item";

/** Takes the comment out of a review whose button was pressed, and keeps what people wrote in the card meanwhile. */
export function removeInlineComment(
  editor: Editor,
  button: Node,
  getPosition: () => number | undefined,
): void {
  const { commentIndex } = button.attrs as IconButtonFieldAttributes;
  const position = getPosition();
  // The index is the comment's place in the list; 0 is valid, so only null counts as missing.
  if (commentIndex === null || position === undefined || !editor.isEditable) return;
  const card = findEnclosingItem(editor.state.doc, position);
  if (!card || card.node.attrs.loadingText) return;
  // Read from the fields and not from the stored actionItem attribute, so text typed since then
  // isn't lost.
  const item = rebuildActionItemFromFields(card.node);
  const comments = item?.action.inline_comments;
  // An item that already has a result stays as it is, and so does a list without this index: with
  // two comments, index 2 ends here.
  if (!item || item.result || !Array.isArray(comments) || !(commentIndex in comments)) return;

  const actionItem: ActionItem = {
    ...item,
    action: { ...item.action, inline_comments: comments.toSpliced(commentIndex, 1) },
  };
  const { schema, tr } = editor.state;
  const content = buildActionItemCardContent(schema, actionItem);
  const next = card.node.type.create({ ...card.node.attrs, actionItem }, content);
  // Replacing all of the card also gives the remaining buttons new indexes, so the next press hits
  // the right comment.
  tr.replaceWith(card.position, card.position + card.node.nodeSize, next);
  editor.view.dispatch(tr.setMeta(actionItemAttrChangeMeta, true));
  // The card still begins at the same position, as only its own range was replaced.
  focusNextButton(editor, card.position, commentIndex);
}

/** The keys go on with the comment that took the place, or the one before. */
function focusNextButton(editor: Editor, position: number, index: number): void {
  const card = editor.view.nodeDOM(position);
  if (!(card instanceof HTMLElement)) return;
  const buttons = [...card.querySelectorAll<HTMLElement>(`.${iconButtonField.name}`)];
  // Of a, b, c with b removed, index 1 is now c. With c removed next, index 1 is empty and the
  // last button, a, gets the focus.
  (buttons[index] ?? buttons.at(-1))?.focus();
}
