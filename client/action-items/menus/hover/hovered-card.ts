import type { Editor } from "@tiptap/core";
import { findActionItemNodeById } from "@/client/action-items/node/find-action-item";

/** The item to whose card a menu belongs at this moment: a folded card has none. */
export function hoveredItemId(editor: Editor): string | null {
  const hover = editor.storage.zr_action_item;
  const node = hover?.currentHoveredActionItemNode ?? hover?.currentHoveredActionItemFloatingMenuNode;
  // Most changes happen while the pointer is elsewhere.
  if (!node) return null;
  // The card may have been changed since the pointer came.
  const { actionItemId, actionItem } =
    findActionItemNodeById(editor, node.attrs.actionItemId)?.node.attrs ?? {};
  // Another window may have written a card without a change.
  return actionItem?.action && !actionItem.is_collapsed ? actionItemId : null;
}

/** How the document shows the item's card. */
export function cardElement(editor: Editor, actionItemId: string): HTMLElement | null {
  const found = findActionItemNodeById(editor, actionItemId);
  const card = found && editor.view.nodeDOM(found.pos - 1);
  return card instanceof HTMLElement ? card : null;
}
