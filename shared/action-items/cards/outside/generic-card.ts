/*
 * Prints an action as indented JSON in a card, followed by its result if there is one. It
 * implements the descriptor's `builder` directly, and passes the descriptor itself on to
 * `buildCard`.
 */
import { buildCard } from "@/shared/action-items/cards/frame/build-card";
import type { ActionItemCardDescriptor } from "@/shared/action-items/cards/frame/card-descriptor";
import { CARD_LOOK, looks } from "@/shared/action-items/cards/frame/card-look";
import { createStaticTextNode } from "@/shared/action-items/cards/nodes/layout";

/** Shows an action as it is, for every type that has no card of its own. */
export const genericCard: ActionItemCardDescriptor = {
  icon: "korvel",
  allowUndo: true,
  builder: (schema, { actionItem }, action) => {
    // The indentation and line breaks of the JSON are plain white space, which HTML would collapse
    // without a look that keeps it.
    const look = looks(CARD_LOOK.bordered, CARD_LOOK.mono, CARD_LOOK.small, CARD_LOOK.keptSpaces);
    const shown = actionItem.result ? [action, actionItem.result] : [action];
    return buildCard(schema, genericCard, actionItem, {
      header: { text: action.type },
      fields: shown.map((value) =>
        createStaticTextNode(schema, { className: look }, JSON.stringify(value, null, 2)),
      ),
      footer: { submitActionText: "Accept" },
    });
  },
};
