import type { WikiDigest, WikiDigestRow, WikiPageSummary } from "@/api/types";

/** A page of a wiki that changed lately. */
export interface WikiActivityEntry {
  readonly id: string;
  readonly title: string;
  readonly activityAt: string | undefined;
  /** What changed in its claims; none for a page that is only known to have changed. */
  readonly digestRow: WikiDigestRow | undefined;
}

export type WikiClaimChip = WikiDigestRow["chips"][number];

/** Names a claim among those of all pages. */
export function claimKey(pageId: string, slug: string): string {
  return `${pageId} ${slug}`;
}

/** Each page once, the latest first. */
export function mergeWikiActivity(
  digest: WikiDigest | null | undefined,
  recentPages: readonly WikiPageSummary[] = [],
): readonly WikiActivityEntry[] {
  const entries = new Map<string, WikiActivityEntry>();
  for (const digestRow of digest?.rows ?? []) {
    const { id, title, last_activity_at: activityAt } = digestRow;
    entries.set(id, { id, title, activityAt, digestRow });
  }
  for (const { id, title, updated_at } of recentPages) {
    const known = entries.get(id);
    const activityAt = timeOf(known?.activityAt) > timeOf(updated_at) ? known?.activityAt : updated_at;
    entries.set(id, { id, title, activityAt, digestRow: known?.digestRow });
  }
  return [...entries.values()].sort((one, other) => {
    const [time, otherTime] = [timeOf(one.activityAt), timeOf(other.activityAt)];
    return time === otherTime ? 0 : otherTime - time;
  });
}

/** What has no time comes last. */
function timeOf(isoTime: string | undefined): number {
  const time = Date.parse(isoTime ?? "");
  return Number.isNaN(time) ? Number.NEGATIVE_INFINITY : time;
}
