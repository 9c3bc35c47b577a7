import type { Node, Schema } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { actionItem as itemNode } from "@/client/editor/schema/action-items/action-item";
import { getActionItemCardDescriptor } from "./card-registry";

/** The card that shows an item. What was decided can't be changed in it any more. */
export function buildActionItemCardContent(schema: Schema, item: ActionItem): Node {
  const attributes = { actionItem: item, actionItemId: item.id };
  return getActionItemCardDescriptor(item).builder(schema, attributes, item.action, Boolean(item.result));
}

/** An item as it stands in the document below a canvas's text. */
export function buildActionItemNode(schema: Schema, item: ActionItem): Node {
  const attributes = { actionItem: item, actionItemId: item.id };
  return schema.node(itemNode.name, attributes, buildActionItemCardContent(schema, item));
}
