import type { Node } from "@tiptap/pm/model";
import type { EditorView } from "@tiptap/pm/view";
import type { MatchRange } from "./find-matches";

/** The margin around the visible part: so much may scroll into view before the page hears of it. */
const MARGIN_PX = 200;

/** The stretch of a document that is on the screen, or near it. */
export function visibleRange(view: EditorView): MatchRange {
  const { doc } = view.state;
  return {
    from: edgeAt(view, doc, 0, -MARGIN_PX, "from"),
    to: edgeAt(view, doc, 0, window.innerHeight + MARGIN_PX, "to"),
  };
}

/** Goes down from block to block, in each to the one at that height; found by halves. */
function edgeAt(
  view: EditorView,
  parent: Node,
  start: number,
  height: number,
  edge: keyof MatchRange,
): number {
  const places: number[] = [];
  parent.forEach((_, offset) => {
    places.push(start + offset);
  });
  let [low, high] = [0, places.length - 1];
  while (low < high) {
    const middle = (low + high) >> 1;
    const element = view.nodeDOM(places[middle] ?? 0);
    const isAbove = element instanceof Element && element.getBoundingClientRect().bottom < height;
    if (isAbove) low = middle + 1;
    else high = middle;
  }
  const [block, place] = [parent.maybeChild(low), places[low]];
  if (!block || place === undefined) return start;
  // Cells of one row stand side by side.
  const isStack = !block.isTextblock && !block.isLeaf && block.type.spec.tableRole !== "row";
  if (isStack) return edgeAt(view, block, place + 1, height, edge);
  return edge === "from" ? place : place + block.nodeSize;
}
