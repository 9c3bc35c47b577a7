import type { Fragment, Node, Schema } from "@tiptap/pm/model";

/** The attributes that a card sets; the others keep their defaults. */
export type Given<Attributes> = { readonly [Name in keyof Attributes]?: Attributes[Name] | undefined };

/** Makes a part of a card. Parts that can't stand where a card puts them are a fault of the card. */
export function createNode(
  schema: Schema,
  name: string,
  attributes: object,
  content?: Fragment | readonly Node[],
): Node {
  return schema.node(name, { ...attributes }, content);
}
