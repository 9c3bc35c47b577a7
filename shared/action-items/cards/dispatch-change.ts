/*
 * Passes an edit on to the change handler of the card's descriptor. Both states of the card are
 * rebuilt into action items from their nodes, and the handler runs only if the actions differ. In
 * every other case the transaction comes back as it was given.
 */
import type { Node } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { isSameValue } from "@/shared/action-items/record/same-value";
import { getActionItemCardDescriptor } from "./card-registry";

/**
 * A ProseMirror node doesn't know where it stands, so its position travels with it.
 */
export interface PlacedItem {
  readonly node: Node;
  readonly position: number;
}

/** Lets a card answer an edit that changed its action. The transaction comes back with what the card added. */
export function dispatchActionItemChange(
  transaction: Transaction,
  before: PlacedItem,
  after: PlacedItem,
): Transaction {
  // The state after the edit picks the card. Looking for a handler first spares cards without one
  // the rebuilding of both items.
  const answer = getActionItemCardDescriptor(after.node.attrs.actionItem).actionItemChangeHandler;
  if (!answer) return transaction;
  const [oldActionItem, newActionItem] = [before.node, after.node].map(rebuildActionItemFromFields);
  // Only the actions are compared, so a difference elsewhere in the item doesn't call the handler.
  // An item that can't be rebuilt ends here too.
  if (!oldActionItem || !newActionItem || isSameValue(oldActionItem.action, newActionItem.action)) {
    return transaction;
  }
  return answer({
    transaction,
    actionType: newActionItem.action.type,
    oldActionItem,
    newActionItem,
    oldAction: oldActionItem.action,
    newAction: newActionItem.action,
    oldActionItemNode: before.node,
    newActionItemNode: after.node,
    oldActionItemPos: before.position,
    newActionItemPos: after.position,
  });
}
