import { useState } from "react";

const FIRST_PAGE: readonly string[] = [""];

/** Turns through a list whose pages are found by the end of the one before. */
export function useCursorPages() {
  /** The cursors of the pages up to the one on screen. The first page has an empty one. */
  const [cursors, setCursors] = useState(FIRST_PAGE);
  return {
    cursor: cursors.at(-1) || undefined,
    hasPrevious: cursors.length > 1,
    showFirst: () => setCursors(FIRST_PAGE),
    showPrevious: () => setCursors(cursors.slice(0, -1)),
    showNext: (endCursor: string | null | undefined) => endCursor && setCursors([...cursors, endCursor]),
  };
}
