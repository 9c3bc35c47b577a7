import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { dispatchActionItemChange, type PlacedItem } from "@/client/action-items/cards/dispatch-change";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { isActionItemNode } from "./find-action-item";

const key = new PluginKey("cardChanges");

/** Lets cards answer what people change in them in this window. Others' windows answer their own edits. */
export const cardChanges = () =>
  new Plugin({
    key,
    appendTransaction(transactions, before, after) {
      const isOwnEdit = transactions.some((each) => each.docChanged && !isFromSharedDocument(each));
      if (!isOwnEdit || transactions.some((each) => each.getMeta(key))) return null;
      const earlier = itemsById(before.doc);
      const answers = after.tr;
      for (const [id, item] of itemsById(after.doc)) {
        const previous = earlier.get(id);
        if (!previous || previous.node === item.node) continue;
        // An earlier answer may have moved it.
        const position = answers.mapping.map(item.position);
        dispatchActionItemChange(answers, previous, { node: item.node, position });
      }
      return answers.docChanged ? answers.setMeta(key, true) : null;
    },
  });

function itemsById(document: Node): ReadonlyMap<string, PlacedItem> {
  const items = new Map<string, PlacedItem>();
  document.forEach((node, position) => {
    if (isActionItemNode(node)) items.set(node.attrs.actionItemId, { node, position });
  });
  return items;
}
