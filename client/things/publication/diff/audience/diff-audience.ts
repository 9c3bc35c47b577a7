/*
 * Compares two audiences by the keys of their entries, once from each side with the roles swapped,
 * so that an entry both have is marked on neither.
 */
import { audienceEntryKey, type ListingAudienceEntry } from "@/client/things/publication/audience/audience";
import type { DiffMark } from "@/client/things/publication/diff/diff-marker";

export interface AudienceDiffEntry {
  readonly entry: ListingAudienceEntry;
  readonly marker: DiffMark | undefined;
}

export interface AudienceDiff {
  readonly previous: readonly AudienceDiffEntry[];
  readonly proposed: readonly AudienceDiffEntry[];
}

/** Marks whom a listing is no longer offered to, and who is new. Another order is no change. */
export function diffAudience(
  previous: readonly ListingAudienceEntry[],
  proposed: readonly ListingAudienceEntry[],
): AudienceDiff {
  return {
    previous: markMissing(previous, proposed, "removed"),
    proposed: markMissing(proposed, previous, "added"),
  };
}

function markMissing(
  own: readonly ListingAudienceEntry[],
  others: readonly ListingAudienceEntry[],
  mark: DiffMark,
): AudienceDiffEntry[] {
  // With A and B before and B and C after, A is marked as removed on the one side, C as added on
  // the other. Each side keeps its own order and length.
  const known = new Set(others.map(audienceEntryKey));
  return own.map((entry) => ({ entry, marker: known.has(audienceEntryKey(entry)) ? undefined : mark }));
}
