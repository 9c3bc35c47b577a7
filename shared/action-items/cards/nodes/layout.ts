/*
 * Builds the nodes that give a card its shape: boxes and sections around other nodes, fixed text
 * and icons. Boxes and sections take children that are already built, so a card is put together
 * from the inside out.
 */
import type { Node, Schema } from "@tiptap/pm/model";
import {
  type CardIconAttributes,
  type CardTextAttributes,
  cardIcon,
  cardText,
  type LayoutAttributes,
  layoutBox,
  type SectionAttributes,
  section,
} from "@/shared/document/schema/action-items/layout-nodes";
import { createNode, type Given } from "./create-node";

export function createLayoutNode(
  schema: Schema,
  attributes: Given<LayoutAttributes>,
  children: readonly Node[],
): Node {
  return createNode(schema, layoutBox.name, attributes, children);
}

/** The first child stays in sight and opens and closes the section. */
export function createSectionNode(
  schema: Schema,
  attributes: Given<SectionAttributes>,
  children: readonly Node[],
): Node {
  return createNode(schema, section.name, attributes, children);
}

export function createStaticTextNode(
  schema: Schema,
  attributes: Given<CardTextAttributes>,
  text: string,
): Node {
  // An empty string gives a node without children, since ProseMirror refuses a text node with no
  // characters.
  return createNode(schema, cardText.name, attributes, text ? [schema.text(text)] : []);
}

export function createIconNode(schema: Schema, attributes: Given<CardIconAttributes>): Node {
  return createNode(schema, cardIcon.name, attributes);
}
