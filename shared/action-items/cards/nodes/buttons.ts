/*
 * Makes the nodes of a card that can be clicked. Each function hands the name of its node type and
 * the given attributes to createNode, and what isn't given keeps the default of the schema.
 */
import type { Node, Schema } from "@tiptap/pm/model";
import {
  type ButtonFieldAttributes,
  buttonField,
  type IconButtonFieldAttributes,
  iconButtonField,
  type LinkFieldAttributes,
  linkField,
  type SplitButtonAttributes,
  splitButton,
} from "@/shared/document/schema/action-items/button-nodes";
import { createNode, type Given } from "./create-node";

export function createButtonFieldNode(
  schema: Schema,
  attributes: Given<ButtonFieldAttributes>,
  label: string,
): Node {
  // The label comes after the spread, so it wins over one among the attributes.
  return createNode(schema, buttonField.name, { ...attributes, label });
}

export function createLinkFieldNode(
  schema: Schema,
  attributes: Given<LinkFieldAttributes>,
  text: string,
): Node {
  // As above, the text given on its own wins.
  return createNode(schema, linkField.name, { ...attributes, text });
}

export function createIconButtonFieldNode(
  schema: Schema,
  attributes: Given<IconButtonFieldAttributes>,
): Node {
  return createNode(schema, iconButtonField.name, attributes);
}

export function createSplitButtonNode(schema: Schema, attributes: Given<SplitButtonAttributes>): Node {
  return createNode(schema, splitButton.name, attributes);
}
