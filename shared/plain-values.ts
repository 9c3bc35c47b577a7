/** An object of named values: neither a list nor null. */
export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

/** The value of a JSON text; undefined for any other text. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** The object that a text of JSON says; undefined for any other text. */
export function parseRecord(text: string): Record<string, unknown> | undefined {
  const value = parseJson(text);
  return isRecord(value) ? value : undefined;
}

/** A text with something in it, or undefined. */
export function filledText(value: unknown): string | undefined {
  return typeof value === "string" && value !== "" ? value : undefined;
}

/** The list itself; an empty one for all else. */
export function listIn<Entry>(value: unknown): readonly Entry[] {
  return Array.isArray(value) ? value : [];
}

/** Whether two lists hold the very same entries in the same order. */
export function hasSameEntries(one: readonly unknown[], other: readonly unknown[]): boolean {
  return one.length === other.length && one.every((entry, index) => entry === other[index]);
}

/** Each record once, by its id: whom several ways lead to a thing is listed for each of them. */
export function distinctById<Item extends { readonly id: string }>(
  items: readonly (Item | null | undefined)[],
): Item[] {
  return [...new Map(items.filter((item) => item != null).map((item) => [item.id, item])).values()];
}

export function sum(values: readonly number[]): number {
  return values.reduce((total, value) => total + value, 0);
}

/** The lowest counts where the two limits cross. */
export function clamp(value: number, lowest: number, highest: number): number {
  return Math.max(lowest, Math.min(value, highest));
}
