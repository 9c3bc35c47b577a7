import { useEffect, useState } from "react";

/** So many are drawn within a frame. */
const CELLS_PER_STEP = 2_000;

/**
 * How many rows of a long table are drawn, in steps of the given size: the first at once, a step more with each frame.
 * What is in sight so appears at once, and the page never stands still for the rest.
 */
export function useDrawnRows(rowCount: number, columnCount: number): { drawnRows: number; stepRows: number } {
  const stepRows = Math.max(Math.floor(CELLS_PER_STEP / Math.max(columnCount, 1)), 1);
  const [steps, setSteps] = useState(1);
  const hasMore = steps * stepRows < rowCount;
  useEffect(() => {
    if (!hasMore) return undefined;
    const frame = requestAnimationFrame(() => setSteps(steps + 1));
    return () => cancelAnimationFrame(frame);
  }, [hasMore, steps]);
  return { drawnRows: Math.min(steps * stepRows, rowCount), stepRows };
}
