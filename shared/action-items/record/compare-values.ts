/** Texts in other letters of the same kind are the same; a missing one differs from every text. */
export function isSameText(one: unknown, other: unknown): boolean {
  const [ours, theirs] = [one ?? null, other ?? null];
  if (typeof ours !== "string" || typeof theirs !== "string") return ours === theirs;
  return ours.toLowerCase() === theirs.toLowerCase();
}

/** Whether two lists hold the same values, in whatever order. */
export function isSameList(one: unknown, other: unknown): boolean {
  if (!Array.isArray(one) || !Array.isArray(other)) return one === other;
  const [ours, theirs] = [one.toSorted(), other.toSorted()];
  return ours.length === theirs.length && ours.every((entry, index) => entry === theirs[index]);
}
