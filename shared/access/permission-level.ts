import type { PermissionLevel } from "@/api/types";

const RANK: Readonly<Record<PermissionLevel, number>> = { viewer: 1, editor: 2, owner: 3 };

export function reachesLevel(level: PermissionLevel | null, needed: PermissionLevel): boolean {
  return level !== null && RANK[level] >= RANK[needed];
}

/**
 * Of several entries for the same grantee the one that lets them do most, where the first of them stood: folders that
 * lie in each other may all be shared with somebody.
 */
export function strongestEntries<Entry extends { readonly permission_level?: PermissionLevel }>(
  entries: readonly Entry[],
  granteeOf: (entry: Entry) => string,
): Entry[] {
  const strongest = new Map<string, Entry>();
  for (const entry of entries) {
    const grantee = granteeOf(entry);
    const known = strongest.get(grantee);
    const isWeaker =
      known && reachesLevel(known.permission_level ?? "viewer", entry.permission_level ?? "viewer");
    if (!isWeaker) strongest.set(grantee, entry);
  }
  return [...strongest.values()];
}
