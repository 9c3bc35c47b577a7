import { Extension } from "@tiptap/core";
import { Fragment, type Node } from "@tiptap/pm/model";
import { buildActionItemNode } from "@/shared/action-items/cards/build-action-item";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import type { CardMarkdown } from "@/shared/document/markdown/card-markdown";
import { isActionItemNode } from "./find-action-item";

/** Reads items as cards, and writes them as the cards show them. */
export const cardMarkdown = Extension.create<object, CardMarkdown>({
  name: "cardMarkdown",
  addStorage: () => ({
    completeCards: (document) =>
      mapItems(document, (item) => buildActionItemNode(item.type.schema, item.attrs.actionItem)),
    settleCards: (node) => (isActionItemNode(node) ? settled(node) : mapItems(node, settled)),
  }),
});

function mapItems(parent: Node, change: (item: Node) => Node): Node {
  const children = parent.children.map((node) => (isActionItemNode(node) ? change(node) : node));
  return parent.copy(Fragment.from(children));
}

/** Written texts are remembered by node: a card that nobody changed must stay the same one. */
const settledItems = new WeakMap<Node, Node>();

function settled(item: Node): Node {
  const known = settledItems.get(item);
  if (known) return known;
  const actionItem = rebuildActionItemFromFields(item);
  const node = item.type.create({ ...item.attrs, actionItem }, item.content, item.marks);
  settledItems.set(item, node);
  return node;
}
