import type { Node } from "@tiptap/pm/model";

export interface ChangedRange {
  readonly from: number;
  /** The end of the range in the document before the change. */
  readonly oldTo: number;
  /** The end of the range in the document after it. */
  readonly to: number;
}

/** Of one edit. Many plugins ask for it in turn, and each search goes through all blocks after the edit. */
let known: { before: Node; after: Node; range: ChangedRange | null } | undefined;

/**
 * The one stretch in which two versions of a document differ. An edit of somebody else comes as a replacement of the
 * whole document, so its steps don't tell.
 */
export function changedRange(before: Node, after: Node): ChangedRange | null {
  if (known?.before !== before || known.after !== after) {
    known = { before, after, range: findChange(before, after) };
  }
  return known.range;
}

function findChange(before: Node, after: Node): ChangedRange | null {
  const from = before.content.findDiffStart(after.content);
  const end = before.content.findDiffEnd(after.content);
  if (from === null || !end) return null;
  // In "aa" made of "a", the same letter counts from both sides.
  const overlap = Math.max(0, from - Math.min(end.a, end.b));
  return { from, oldTo: end.a + overlap, to: end.b + overlap };
}
