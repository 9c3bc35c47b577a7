/**
 * Marks a change of a card's own state: folded parts, choices, what is being done with the item. It goes through while
 * text of several cards is selected.
 */
export const actionItemAttrChangeMeta = "actionItemAttrChange";

/** Names the card under the pointer, or null. */
export const actionItemHoverMeta = "actionItemHover";
