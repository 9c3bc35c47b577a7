import type { ListRow } from "@/client/chat/panel/messages/list-rows";
import type { UnsentMessage } from "@/client/chat/store/chat-state";

/** Stands for the end of the list among the rows' ids. */
export const LIST_END = "end";

/**
 * The unsent messages by the row above which they stand: where they were written, but never between a question and its
 * answer.
 */
export function placeUnsent(
  rows: readonly ListRow[],
  unsentMessages: readonly UnsentMessage[],
): ReadonlyMap<string, readonly UnsentMessage[]> {
  const places = new Map<string, UnsentMessage[]>();
  for (const unsent of unsentMessages) {
    const writtenAt = Date.parse(unsent.message.created_at);
    const next = rows.find(({ unit }) => isSaidAfter(unit, writtenAt))?.unit.id ?? LIST_END;
    places.set(next, [...(places.get(next) ?? []), unsent]);
  }
  return places;
}

function isSaidAfter(unit: ListRow["unit"], timeMs: number): boolean {
  return unit.kind === "item" && unit.item.role === "user" && Date.parse(unit.item.createdAt) > timeMs;
}
