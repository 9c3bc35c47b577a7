/*
 * Deletes a card by a transaction, after checking once more that no work on it is running. The
 * hover marks are cleared before the dispatch, since its listeners read them again.
 */
import type { Editor } from "@tiptap/core";
import { findActionItemNodeById } from "@/client/action-items/node/find-action-item";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import { discardState } from "./discard-state";

/** Takes a proposed change away, with its card, for everybody. */
export function discardActionItem(editor: Editor, actionItemId: string): void {
  const found = findActionItemNodeById(editor, actionItemId);
  if (!found) return;
  const { actionItem, loadingText } = found.node.attrs;
  if (discardState(actionItem, loadingText).isDisabled) return;
  const hover = editor.storage.zr_action_item;
  if (hover) {
    hover.currentHoveredActionItemNode = null;
    hover.currentHoveredActionItemFloatingMenuNode = null;
  }
  // The found position lies one past the card's start: position 11 and size 20 delete 10 to 30.
  const start = found.pos - 1;
  const { tr } = editor.state;
  tr.delete(start, start + found.node.nodeSize);
  editor.view.dispatch(tr.setMeta(actionItemAttrChangeMeta, true));
}
