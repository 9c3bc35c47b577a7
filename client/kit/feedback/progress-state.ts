/**
 * Settles the bounds first, then clamps the value between them and derives its share, text and
 * state from the clamped number. A bound that is missing or NaN falls back to a default, while a
 * value like that makes the progress indeterminate.
 */
const DEFAULT_MAX = 100;

export interface ProgressInput {
  readonly value?: number | null | undefined;
  readonly min?: number | undefined;
  readonly max?: number | undefined;
  /**
   * Gets the clamped value and the settled bounds; it isn't called while the value is unknown.
   */
  readonly getValueText?: ((value: number, min: number, max: number) => string) | undefined;
}

export interface ProgressState {
  /** Null while nobody knows how far it is. */
  readonly value: number | null;
  readonly valueText: string | undefined;
  readonly min: number;
  readonly max: number;
  /** From 0 to 1. */
  readonly percentage: number | null;
  readonly state: "indeterminate" | "loading" | "complete";
}

/** Where a progress stands between its bounds; what lies outside them counts as the nearest bound. */
export function progressState({
  value,
  min: givenMin,
  max: givenMax,
  getValueText = percentText,
}: ProgressInput): ProgressState {
  const min = isNumber(givenMin) ? givenMin : 0;
  const upper = isNumber(givenMax) && givenMax > 0 ? givenMax : DEFAULT_MAX;
  // Keeps the range from being zero or negative, since the share is divided by it: min 200 without
  // a max gives 201.
  const max = upper > min ? upper : min + 1;
  if (!isNumber(value)) {
    return { value: null, valueText: undefined, min, max, percentage: null, state: "indeterminate" };
  }
  const known = Math.min(Math.max(value, min), max);
  return {
    value: known,
    valueText: getValueText(known, min, max),
    min,
    max,
    percentage: (known - min) / (max - min),
    state: known === max ? "complete" : "loading",
  };
}

function percentText(value: number, min: number, max: number): string {
  return `${Math.round(((value - min) / (max - min)) * 100)}%`;
}

function isNumber(value: unknown): value is number {
  return typeof value === "number" && !Number.isNaN(value);
}
