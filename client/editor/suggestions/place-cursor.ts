import { Selection, type Transaction } from "@tiptap/pm/state";
import { isListItem } from "./list-context";

interface Options {
  /** Rather behind what follows a list than in one of its items. */
  readonly avoidListItem: boolean;
}

/** Puts the caret of a transaction that inserted a text in place of `from` to `to` behind that text. */
export function placeCursorAfterAccept(
  transaction: Transaction,
  from: number,
  to: number,
  { avoidListItem }: Options,
): void {
  const [inserted] = transaction.mapping.maps;
  if (!inserted) return;
  const { doc } = transaction;
  const [start, end] = [inserted.map(from, -1), Math.min(inserted.map(to, 1), doc.content.size)];
  const lineEnds: number[] = [];
  doc.nodesBetween(start, end, (node, position) => {
    const lineEnd = position + 1 + node.content.size;
    if (node.isTextblock && lineEnd > start && lineEnd <= end) lineEnds.push(lineEnd);
  });
  // The rest of the line may stand right behind it.
  if (doc.resolve(end).parent.isTextblock) lineEnds.push(end);
  const isInItem = (place: number) => {
    const $place = doc.resolve(place);
    return Array.from({ length: $place.depth }, (_, depth) => $place.node(depth + 1)).some(isListItem);
  };
  const outside = avoidListItem ? lineEnds.findLast((place) => !isInItem(place)) : undefined;
  const $target = doc.resolve(outside ?? lineEnds.at(-1) ?? end);
  const selection = Selection.findFrom($target, -1, true) ?? Selection.findFrom($target, 1, true);
  if (selection) transaction.setSelection(selection);
}
