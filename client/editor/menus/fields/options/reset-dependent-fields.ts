import type { Node } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import { findEnclosingItem } from "@/shared/document/schema/action-items/enclosing-item";
import {
  type MultiSelectFieldAttributes,
  multiSelectField,
  type SelectFieldAttributes,
  selectField,
} from "@/shared/document/schema/action-items/field-nodes";

interface ChangedParent {
  readonly pos: number;
  /** The field before the choice. */
  readonly node: Node;
  /** The key of the chosen option. */
  readonly parentValue: string | null;
}

/** Empties the fields of a card whose lists depend on a choice: the states of one team aren't those of another. */
export function resetDependentSelectFields(
  transaction: Transaction,
  { pos, node, parentValue }: ChangedParent,
): Transaction {
  const item = findEnclosingItem(transaction.doc, pos);
  if (item) {
    const card = { from: item.position, to: item.position + item.node.nodeSize };
    reset(transaction, card, node.attrs.mappedAttr, parentValue, new Set());
  }
  return transaction;
}

function reset(
  transaction: Transaction,
  card: { readonly from: number; readonly to: number },
  path: string | null,
  parentOptionValue: string | null,
  done: Set<string>,
): void {
  // A shared document may hold fields that depend on each other in a circle.
  if (!path) return;
  done.add(path);
  const dependents: { readonly node: Node; readonly position: number }[] = [];
  transaction.doc.nodesBetween(card.from, card.to, (node, position) => {
    const isDependent = node.attrs.parentOptionMappedAttr === path && !done.has(node.attrs.mappedAttr);
    if (isDependent) dependents.push({ node, position });
  });
  for (const { node, position } of dependents) {
    if (node.type.name === multiSelectField.name) {
      const emptied: Partial<MultiSelectFieldAttributes> = { selectedOptions: null, parentOptionValue };
      transaction.setNodeMarkup(position, null, { ...node.attrs, ...emptied });
    }
    if (node.type.name !== selectField.name) continue;
    const emptied: Partial<SelectFieldAttributes> = {
      selectedOption: null,
      selectedOptionValue: null,
      parentOptionValue,
    };
    transaction.setNodeMarkup(position, null, { ...node.attrs, ...emptied });
    reset(transaction, card, node.attrs.mappedAttr, null, done);
  }
}
