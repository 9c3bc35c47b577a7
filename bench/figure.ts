/** One measured value and, where there is one, the limit it must keep. */
export interface Figure {
  what: string;
  value: number;
  unit: "ms" | "s" | "KB" | "MB" | "×" | "steps";
  limit?: number;
}

/** The middle of several measurements: a single hiccup of the machine doesn't move it. */
export function median(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}
