/*
 * Turns the values of card fields into the few words that a chip has room for. Dates pass through
 * `describeDates`, which writes each end with `describeDate` and adds the recurrence. The
 * functions keep no state: the current time and the 24-hour setting come in as a `Clock`, which
 * makes them testable.
 */
import { DateTime, type DateTimeFormatOptions } from "luxon";
import type { AutomationTrigger, BlueprintChannel } from "@/api/types";
import { clockFormat } from "@/client/core/format/format-dates";
import { describeRecurrenceRule } from "@/client/core/format/recurrence-rule";
import { countOf } from "@/client/core/format/words";
import type { DateTimeFieldAttributes } from "@/shared/document/schema/action-items/field-nodes";

const DATE_ONLY = /^\d{4}-\d{2}-\d{2}$/;
const NO_VALUE = "Not set";

export interface Clock {
  readonly use24h: boolean;
  readonly now: DateTime;
}

/** "Mar 10", "Mar 10, 14:00 – 15:00" or "Mar 10 – Mar 14", and how often. */
export function describeDates(
  { startDateTime, endDateTime, isRangeSelectionMode, allowTime, recur, readOnly }: DateTimeFieldAttributes,
  clock: Clock,
): string {
  // Of a series it can be enough to say how often.
  if (recur && readOnly && !startDateTime) return describeRecurrenceRule(recur);
  const write = (text: string) => describeDate(text, allowTime, clock);
  const dates = () => {
    if (startDateTime && !isRangeSelectionMode) return write(startDateTime);
    // A range counts as chosen only when it has both ends. A start alone still asks for a date.
    if (!startDateTime || !endDateTime) return "Select a date...";
    const [start, end] = [write(startDateTime), write(endDateTime)];
    // Ends that read the same are told once, such as two times of one day where times aren't
    // allowed.
    if (start === end) return start;
    const last = DateTime.fromISO(endDateTime);
    // On one day the end gives only its time: "Mar 10, 14:00 – 15:30".
    const isOneDay = DateTime.fromISO(startDateTime).hasSame(last, "day");
    return `${start} – ${isOneDay ? last.toLocaleString(clockFormat(clock.use24h)) : end}`;
  };
  return recur ? `${dates()} · ${describeRecurrenceRule(recur)}` : dates();
}

/** "Mar 10" or "Mar 10, 14:00", with the year where it is another. */
export function describeDate(text: string, allowTime: boolean, { use24h, now }: Clock): string {
  const date = DateTime.fromISO(text);
  // Text that is no ISO date is shown as it stands, so "soon" stays "soon".
  if (!date.isValid) return text;
  const day: DateTimeFormatOptions = {
    month: "short",
    day: "numeric",
    ...(date.year !== now.year && { year: "numeric" }),
  };
  // Luxon reads a bare date as midnight, so without this test it would be shown with a time of
  // 00:00.
  const hasTime = allowTime && !DATE_ONLY.test(text);
  return date.toLocaleString(hasTime ? { ...day, ...clockFormat(use24h) } : day);
}

/** "#launch, #beta" and "2 triggers". */
export function describeTriggers(
  channels: readonly BlueprintChannel[],
  triggers: readonly AutomationTrigger[],
): string {
  const names = channels.map(({ origin_name }) => origin_name).filter(Boolean);
  const count = triggers.length > 0 ? [countOf(triggers.length, "trigger")] : [];
  return [...names, ...count].join(", ") || "No triggers";
}

export function describeValue(value: unknown): string {
  // This has to come before the check for objects, because `typeof null` is "object" too. Zero and
  // false are values and pass on.
  if (value === null || value === undefined || value === "") return NO_VALUE;
  if (Array.isArray(value)) return value.length > 0 ? value.map(describeValue).join(", ") : NO_VALUE;
  if (typeof value === "boolean") return value ? "Yes" : "No";
  return typeof value === "object" ? JSON.stringify(value) : String(value);
}
