import type { ConnectionShare } from "@/api/types";
import { summarizeShareGrantees } from "@/client/connections/sharing/model/share-grantees";

/** The shares of one connection. There is one at least. */
export type ShareGroup = readonly [ConnectionShare, ...ConnectionShare[]];

/** The shares whose name or label has the text in it, by their connections. */
export function groupShares(shares: readonly ConnectionShare[], query = ""): ShareGroup[] {
  const text = query.trim().toLowerCase();
  const groups = new Map<string, [ConnectionShare, ...ConnectionShare[]]>();
  for (const share of shares) {
    if (![share.name, share.label].some((name) => name?.toLowerCase().includes(text))) continue;
    const group = groups.get(share.connection_id);
    if (group) group.push(share);
    else groups.set(share.connection_id, [share]);
  }
  return [...groups.values()];
}

export function shareGroupTitle([first, ...others]: ShareGroup): string {
  return first.label && others.length === 0 ? `${first.name} · ${first.label}` : first.name;
}

/** For whom the connection is shared, and how many of them have added it. */
export function describeShareGroup(group: ShareGroup): string {
  const summary = group.length === 1 ? summarizeShareGrantees(group) : `${group.length} shares`;
  const added = new Set(group.flatMap(({ installed_users }) => installed_users?.map(({ id }) => id) ?? []))
    .size;
  return added > 0 ? `${summary} · ${added} added` : summary;
}
