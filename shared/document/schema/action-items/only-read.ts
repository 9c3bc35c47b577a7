import type { ResolvedPos } from "@tiptap/pm/model";
import { cardText } from "./layout-nodes";

/** Whether a place is in a text of a card that people can't change, as all are once the change is decided. */
export function isOnlyRead(place: ResolvedPos): boolean {
  for (let depth = place.depth; depth > 0; depth--) {
    const { type, attrs } = place.node(depth);
    if (type.name === cardText.name || attrs.readOnly === true) return true;
  }
  return false;
}
