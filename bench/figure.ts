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

/** What each round measured. The first one warms up and isn't counted. */
export async function roundsOf<Round>(count: number, measure: () => Promise<Round>): Promise<Round[]> {
  await measure();
  const rounds: Round[] = [];
  while (rounds.length < count) rounds.push(await measure());
  return rounds;
}
