import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { dispatchActionItemChange, type PlacedItem } from "@/shared/action-items/cards/dispatch-change";
import { isActionItemNode } from "./find-action-item";

const key = new PluginKey("cardChanges");

/** Lets cards answer what people change in them in this window. Others' windows answer their own edits. */
export const cardChanges = () =>
  new Plugin({
    key,
    appendTransaction(transactions, before, after) {
      const isOwnEdit = transactions.some((each) => each.docChanged && !isFromSharedDocument(each));
      if (!isOwnEdit || transactions.some((each) => each.getMeta(key))) return null;
      const answers = after.tr;
      for (const item of editedItems(before.doc, after.doc)) {
        const previous = findItem(before.doc, item.node.attrs.actionItemId);
        // An earlier answer may have moved it.
        const position = answers.mapping.map(item.position);
        if (previous) dispatchActionItemChange(answers, previous, { node: item.node, position });
      }
      return answers.docChanged ? answers.setMeta(key, true) : null;
    },
  });

/** Those that are other nodes than before. An edit leaves most where they were. */
function editedItems(before: Node, after: Node): readonly PlacedItem[] {
  const edited: PlacedItem[] = [];
  after.forEach((node, position, index) => {
    if (node !== before.maybeChild(index) && isActionItemNode(node)) edited.push({ node, position });
  });
  return edited;
}

function findItem(document: Node, actionItemId: string): PlacedItem | undefined {
  let found: PlacedItem | undefined;
  document.forEach((node, position) => {
    if (isActionItemNode(node) && node.attrs.actionItemId === actionItemId) found ??= { node, position };
  });
  return found;
}
