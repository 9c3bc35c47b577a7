/*
 * Connects the list of options to the document: it opens for select fields of one or several
 * choices and writes what is picked. A pick finds its field again, becomes one transaction that
 * also empties the dependent fields, and is dispatched as a whole, so the field and its dependents
 * change together.
 */
import type { Node } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import { type FieldMenuProps, fieldMenu } from "@/client/editor/menus/fields/field-menu";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import {
  type ActionItemOption,
  type MultiSelectFieldAttributes,
  multiSelectField,
  type SelectFieldAttributes,
  selectField,
} from "@/shared/document/schema/action-items/field-nodes";
import { resetDependentSelectFields } from "./reset-dependent-fields";
import { TypeaheadPanel } from "./typeahead-panel";

/** Chooses what a select field holds. A field of several choices lets its list stay open. */
export const typeaheadMenu = fieldMenu({
  name: "typeaheadMenu",
  pluginKey: "typeahead-menu-renderer",
  fields: [selectField.name, multiSelectField.name],
  panel: ({ editor, node, findField, onClose }: FieldMenuProps) => (
    <TypeaheadPanel
      editor={editor}
      field={node.attrs as SelectFieldAttributes | MultiSelectFieldAttributes}
      onSelect={(option) => {
        // The field is looked up at the moment of the pick, as it may have moved or gone since the
        // panel was drawn. If it is gone, nothing is written and the menu closes.
        const place = findField();
        if (place) editor.view.dispatch(choose(editor.state.tr, place.node, place.position, option));
        if (place?.node.type.name !== multiSelectField.name) onClose();
      }}
    />
  ),
});

function choose(transaction: Transaction, node: Node, pos: number, option: ActionItemOption): Transaction {
  const isMultiple = node.type.name === multiSelectField.name;
  // Picking the present choice again leaves the transaction empty, so the dependent fields keep
  // their values.
  if (!isMultiple && (node.attrs.selectedOption?.key ?? null) === option.key) return transaction;
  const values: Partial<SelectFieldAttributes & MultiSelectFieldAttributes> = isMultiple
    ? { selectedOptions: toggled(node.attrs.selectedOptions ?? [], option) }
    : { selectedOption: option.key === null ? null : option, selectedOptionValue: option.key };
  transaction.setNodeMarkup(pos, null, { ...node.attrs, ...values }).setMeta(actionItemAttrChangeMeta, true);
  return resetDependentSelectFields(transaction, { pos, node, parentValue: option.key });
}

function toggled(
  chosen: readonly ActionItemOption[],
  option: ActionItemOption,
): readonly ActionItemOption[] | null {
  // With a and b chosen, picking b leaves a, and picking c gives a, b and c. Picking the last one
  // left gives null and no empty list. An option without a key adds nothing.
  const others = chosen.filter(({ key }) => key !== option.key);
  const next = others.length < chosen.length || option.key === null ? others : [...chosen, option];
  return next.length > 0 ? next : null;
}
