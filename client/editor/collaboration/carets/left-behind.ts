import { Fragment, type Node } from "@tiptap/pm/model";
import { type EditorState, TextSelection, type Transaction } from "@tiptap/pm/state";
import type { Mapping } from "@tiptap/pm/transform";
import { isOnlyRead } from "@/shared/document/schema/action-items/only-read";
import type { LeftBehind } from "./moved-letters";

/** Letters on their way to where the text around them has gone. */
export interface Rescue {
  readonly leftBehind: readonly LeftBehind[];
  /** The document in which the letters were typed. */
  readonly origin: EditorState;
  /** Leads from places right after the others' change to places in the present document. */
  readonly mapping: Mapping;
}

/** Takes the letters away that still stand where the text was. */
export function removeStrays(transaction: Transaction, { leftBehind, mapping }: Rescue): void {
  const now = (place: number) => transaction.mapping.map(mapping.map(place));
  for (const { after } of leftBehind.flatMap(({ letters }) => letters)) {
    if (after !== undefined) transaction.delete(now(after - 1), now(after));
  }
}

/** Puts them between the same letters again, and the caret between the same ones of them. */
export function insertAgain(transaction: Transaction, { leftBehind, origin, mapping }: Rescue): void {
  const { doc, selection } = transaction;
  const isText = selection instanceof TextSelection;
  let [anchor, head] = [selection.anchor, selection.head];
  for (const { letters, place, isLineGone } of leftBehind) {
    const text = letters.reduce(
      (whole, letter) => whole.append(contentOf(origin.doc, letter)),
      Fragment.empty,
    );
    const line = isLineGone ? doc.type.schema.nodes.paragraph?.create(null, text) : undefined;
    const start = transaction.mapping.map(mapping.map(place));
    // A proposed change was decided meanwhile: words of its card that look alike are not the text that was written in.
    if (isOnlyRead(transaction.doc.resolve(start))) continue;
    const textStart = line ? start + 1 : start;
    transaction.insert(start, line ?? text);
    const follow = (caret: number, before: number) => {
      const index = letters.findIndex((letter) => letter.before === before);
      if (index >= 0) return textStart + index + 1;
      if (line && isInSameLine(origin.doc, letters, before)) return textStart + text.size;
      return caret > start ? caret + (line?.nodeSize ?? text.size) : caret;
    };
    anchor = follow(anchor, origin.selection.anchor);
    head = follow(head, origin.selection.head);
  }
  if (!isText) return;
  transaction.setSelection(
    TextSelection.between(transaction.doc.resolve(anchor), transaction.doc.resolve(head)),
  );
}

function contentOf(document: Node, { before = 0 }: LeftBehind["letters"][number]): Fragment {
  return document.slice(before - 1, before).content;
}

function isInSameLine(document: Node, [first]: LeftBehind["letters"], place: number): boolean {
  return first?.before !== undefined && document.resolve(first.before).sameParent(document.resolve(place));
}
