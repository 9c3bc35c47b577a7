import { DateTime } from "luxon";

/** How long ago a claim was changed: "3 days ago". Nothing where that isn't known. */
export function formatClaimTime(
  isoTime: string | null | undefined,
  now: DateTime = DateTime.now(),
): string | undefined {
  return (isoTime && DateTime.fromISO(isoTime).toRelative({ base: now })) || undefined;
}
