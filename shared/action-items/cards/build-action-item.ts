import type { Node, Schema } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { genericCard } from "@/shared/action-items/cards/outside/generic-card";
import { actionItem as itemNode } from "@/shared/document/schema/action-items/action-item";
import { getActionItemCardDescriptor } from "./card-registry";

/** The card that shows an item. What was decided can't be changed in it any more. */
export function buildActionItemCardContent(schema: Schema, item: ActionItem): Node {
  const build = ({ builder } = getActionItemCardDescriptor(item)) =>
    builder(schema, { actionItem: item, actionItemId: item.id }, item.action, Boolean(item.result));
  try {
    return build();
  } catch (error) {
    // Proposals hold what a model wrote. One that its card can't show must not take the others along.
    console.error(`The card of ${item.id} can't be built`, error);
    return build(genericCard);
  }
}

/** An item as it stands in the document below a canvas's text. */
export function buildActionItemNode(schema: Schema, item: ActionItem): Node {
  const attributes = { actionItem: item, actionItemId: item.id };
  return schema.node(itemNode.name, attributes, buildActionItemCardContent(schema, item));
}
