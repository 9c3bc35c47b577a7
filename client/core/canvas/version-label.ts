import { DateTime } from "luxon";
import type { CanvasHistoryEntry } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";

/** What files that it made by itself name as their author. */
const ASSISTANT = "Korvel";
/** So long people count days. */
const COUNTED_DAYS = 30;

export interface LabelledVersion {
  readonly version: number;
  readonly modifiedAt: string;
  readonly authorName?: string | undefined;
  /** Nothing when the service doesn't tell. */
  readonly authoredVia?: "user" | "korvel" | undefined;
}

/** What a version's label is made from. */
export function labelledVersion({
  version,
  modified_at,
  author,
  author_name,
  source,
}: CanvasHistoryEntry): LabelledVersion {
  return {
    version,
    modifiedAt: modified_at,
    authorName: author_name || author?.full_name?.trim() || author?.email || undefined,
    authoredVia: source ? (source === "user" ? "user" : "korvel") : undefined,
  };
}

/** "Ana Ruiz · 2 hours ago" or "Korvel for Ana Ruiz · yesterday". */
export function getVersionLabel(version: LabelledVersion, nowMs: number): string {
  const { version: number, modifiedAt } = version;
  return joined(writerOf(version) ?? `Version ${number}`, timeAgo(modifiedAt, nowMs));
}

/** The same where nothing else names the version: "Version 2 · Korvel for Ana Ruiz · yesterday". */
export function formatVersionHistoryLine(version: LabelledVersion, nowMs: number): string {
  const { version: number, modifiedAt } = version;
  return joined(`Version ${number}`, writerOf(version), timeAgo(modifiedAt, nowMs));
}

function joined(...parts: readonly (string | undefined)[]): string {
  return parts.filter(Boolean).join(" · ");
}

function writerOf({ authorName, authoredVia }: LabelledVersion): string | undefined {
  if (authoredVia === "korvel") {
    return authorName && authorName !== ASSISTANT ? `${ASSISTANT} for ${authorName}` : ASSISTANT;
  }
  return authorName;
}

function timeAgo(isoTime: string, nowMs: number): string {
  const time = DateTime.fromISO(isoTime);
  const now = DateTime.fromMillis(nowMs);
  if (!time.isValid) return "";
  if (now.diff(time).toMillis() < MINUTE_MS) return "just now";
  const isCounted = !time.hasSame(now, "day") && now.diff(time, "days").days < COUNTED_DAYS;
  const text = isCounted
    ? time.toRelativeCalendar({ base: now, unit: "days" })
    : time.toRelative({ base: now });
  return text ?? "";
}
