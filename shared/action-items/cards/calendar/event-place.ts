import type { Node } from "@tiptap/pm/model";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";

/** The place of an event, read at the first of these paths that has one. It stands beside the event's time. */
export function eventPlace(card: CardFields, ...paths: readonly string[]): readonly Node[] {
  const place = paths.map((path) => card.read(path)).find(Boolean);
  return place ? [card.words(place, CARD_LOOK.small, CARD_LOOK.muted)] : [];
}
