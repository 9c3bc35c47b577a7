import { isRecord } from "@/shared/plain-values";

/**
 * For `structuralSharing` of lists that are asked for again and again: all that came as it was stays the same object, so
 * that only what changed is drawn anew. Most answers bring nothing new, and to see that costs a fraction of building the
 * list from its parts, which the query library does by itself.
 */
export function keepSameParts(before: unknown, after: unknown): unknown {
  if (isSame(before, after)) return before;
  if (Array.isArray(before) && Array.isArray(after)) {
    return after.map((member, place) => keepSameParts(before[place], member));
  }
  if (isRecord(before) && isRecord(after)) {
    return Object.fromEntries(
      Object.entries(after).map(([key, value]) => [key, keepSameParts(before[key], value)]),
    );
  }
  return after;
}

/** Of what came as JSON, where a field that is left out says as much as an undefined one. */
function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true;
  if (Array.isArray(one)) {
    return (
      Array.isArray(other) &&
      one.length === other.length &&
      one.every((member, place) => isSame(member, other[place]))
    );
  }
  if (!isRecord(one) || !isRecord(other)) return false;
  for (const key in one) if (!isSame(one[key], other[key])) return false;
  for (const key in other) if (one[key] === undefined && other[key] !== undefined) return false;
  return true;
}
