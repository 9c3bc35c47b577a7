import { DateTime } from "luxon";
import type { AttachmentRevision } from "@/api/types";
import { formatFullDateTime } from "@/client/core/format/format-dates";

/** The version of a file to be restored, and the one that was current when somebody chose so. */
export interface RestoreSelection {
  readonly revision: AttachmentRevision;
  readonly expectedVersion: number;
}

/** Who made a version of a file, or had it made. */
export function describeRevisionOrigin({ source, version, author }: AttachmentRevision): string {
  if (source === "migration") return "Original attachment";
  const who = author?.full_name || author?.email || "somebody";
  const verb = version === 1 ? "Added" : "Updated";
  return source === "user" ? `${verb} by ${who}` : `${verb} by Korvel for ${who}`;
}

export function formatRevisionTime(isoTime: string, use24HourClock: boolean): string {
  const time = DateTime.fromISO(isoTime);
  return time.isValid ? formatFullDateTime(time, use24HourClock) : "Unknown time";
}
