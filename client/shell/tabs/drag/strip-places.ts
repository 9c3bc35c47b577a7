export interface StripPlace {
  readonly index: number;
  /** Where a tab of that place begins. */
  readonly start: number;
  /** Where the tab is drawn, so that it stays under the pointer. */
  readonly left: number;
}

/** Where among the other tabs of a strip one belongs whose left edge the pointer holds at `x`. */
export function placeInStrip(x: number, others: readonly number[], gap: number): StripPlace {
  const starts = [0];
  for (const width of others) starts.push((starts.at(-1) ?? 0) + width + gap);
  const left = Math.min(Math.max(x, 0), starts.at(-1) ?? 0);
  const distances = starts.map((start) => Math.abs(start - left));
  const index = distances.indexOf(Math.min(...distances));
  return { index, start: starts[index] ?? 0, left };
}
