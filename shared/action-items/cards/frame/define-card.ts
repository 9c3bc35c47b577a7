/*
 * Turns a definition with a `parts` function into a descriptor with a builder. On each call the
 * builder wraps the item in fresh `CardFields`, asks for the parts and hands them to `buildCard`.
 */
import { buildCard, type CardParts } from "./build-card";
import type { ActionItemCardDescriptor } from "./card-descriptor";
import { CardFields } from "./card-fields";

interface CardDefinition extends Omit<ActionItemCardDescriptor, "builder"> {
  readonly parts: (card: CardFields) => CardParts;
}

/** Describes a card by the parts that it has for an item. */
export function defineCard({ parts, ...definition }: CardDefinition): ActionItemCardDescriptor {
  // Named before it is returned because the builder passes the descriptor itself to `buildCard`,
  // which takes icon and undo from it.
  const descriptor: ActionItemCardDescriptor = {
    ...definition,
    // The separate action argument is ignored, since `CardFields` reads the action from the item.
    builder: (schema, { actionItem }, _, readOnly) =>
      buildCard(schema, descriptor, actionItem, parts(new CardFields(schema, actionItem, readOnly))),
  };
  return descriptor;
}
