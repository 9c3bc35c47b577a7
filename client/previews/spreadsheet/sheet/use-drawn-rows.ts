import { useEffect, useState } from "react";

/** So many can be drawn within a frame on a busy machine. */
const CELLS_PER_STEP = 500;
/** Even of wide tables about half of what is in sight comes at once. */
const MIN_ROWS_PER_STEP = 16;

/**
 * How many rows of a long table are drawn, in steps of the given size: the first at once, a step more with each frame.
 * What is in sight so appears at once, and the page never stands still for the rest.
 */
export function useDrawnRows(rowCount: number, columnCount: number): { drawnRows: number; stepRows: number } {
  const stepRows = Math.max(Math.floor(CELLS_PER_STEP / Math.max(columnCount, 1)), MIN_ROWS_PER_STEP);
  const [steps, setSteps] = useState(1);
  const hasMore = steps * stepRows < rowCount;
  useEffect(() => {
    if (!hasMore) return undefined;
    const frame = requestAnimationFrame(() => setSteps(steps + 1));
    return () => cancelAnimationFrame(frame);
  }, [hasMore, steps]);
  return { drawnRows: Math.min(steps * stepRows, rowCount), stepRows };
}
