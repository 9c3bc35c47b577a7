import { createRequire } from "node:module";
import { runInNewContext } from "node:vm";
import { DateTime, IANAZone } from "luxon";
import type { ScheduleTrigger } from "@/api/types";

export type Schedule = Pick<ScheduleTrigger, "rrule_expression" | "timezone"> & { readonly start_at: string };

// Imported, the package has its exports elsewhere than its types say.
const { RRule } = createRequire(import.meta.url)("rrule") as typeof import("rrule");

const DAY = "(MO|TU|WE|TH|FR|SA|SU)";
const POSITION = "[+-]?\\d{1,3}";

const VALUES: Readonly<Record<string, RegExp>> = {
  FREQ: /^(YEARLY|MONTHLY|WEEKLY|DAILY|HOURLY|MINUTELY)$/,
  INTERVAL: /^0*[1-9]\d{0,4}$/,
  COUNT: /^0*[1-9]\d{0,4}$/,
  UNTIL: /^\d{8}(T\d{6}Z?)?$/,
  WKST: new RegExp(`^${DAY}$`),
  BYDAY: listOf(`([+-]?\\d{1,2})?${DAY}`),
  BYMONTH: listOf("(0?[1-9]|1[0-2])"),
  BYMONTHDAY: listOf("[+-]?(0?[1-9]|[12]\\d|3[01])"),
  BYYEARDAY: listOf(POSITION),
  BYWEEKNO: listOf(POSITION),
  BYSETPOS: listOf(POSITION),
  BYHOUR: listOf("([01]?\\d|2[0-3])"),
  BYMINUTE: listOf("[0-5]?\\d"),
  // Nothing starts more often than once a minute.
  BYSECOND: /^0+$/,
};

function listOf(item: string): RegExp {
  return new RegExp(`^${item}(,${item})*$`);
}

export function isRecurrenceRule(text: string): boolean {
  const parts = partsOf(text);
  return parts.has("FREQ") && [...parts].every(([key, value]) => VALUES[key]?.test(value));
}

export function isTimeZone(name: string): boolean {
  return IANAZone.isValidZone(name);
}

function partsOf(text: string): Map<string, string> {
  const parts = text
    .toUpperCase()
    .replace(/^RRULE:/, "")
    .split(";");
  return new Map(
    parts.filter(Boolean).map((part) => {
      const [key = "", ...value] = part.split("=");
      return [key, value.join("=")];
    }),
  );
}

/** Looked for from here on, what repeats without end is found at once however long ago it began. */
const STEPS_MS: Readonly<Record<string, number>> = {
  MINUTELY: 60_000,
  HOURLY: 3_600_000,
  DAILY: 86_400_000,
  WEEKLY: 7 * 86_400_000,
};

/**
 * When a schedule comes due next after a moment; null when it never does again. Its times are those that clocks in its
 * zone show, in summer as in winter.
 */
export function nextRun({ rrule_expression, timezone, start_at }: Schedule, after: number): string | null {
  const zone = timezone ?? "system";
  const parts = partsOf(rrule_expression);
  const last = endOf(parts.get("UNTIL"), zone);
  parts.delete("UNTIL");
  const options = RRule.parseString([...parts].map((part) => part.join("=")).join(";"));

  const shown = clockTime(DateTime.fromMillis(after, { zone }));
  let start = clockTime(DateTime.fromISO(start_at, { zone }).startOf("minute"));
  const step = (STEPS_MS[parts.get("FREQ") ?? ""] ?? 0) * (options.interval ?? 1);
  if (step > 0 && !options.count && start < shown) start += Math.floor((shown - start) / step) * step;

  const rule = new RRule({ ...options, dtstart: new Date(start) }, true);
  const found = inTime(() => {
    let time = rule.after(new Date(shown));
    // In the hour that clocks show twice, the next time on the clock may have been already.
    while (time && momentOf(time, zone).toMillis() <= after) time = rule.after(time);
    return time;
  });
  const next = found && momentOf(found, zone);
  return next && !(last && next > last) ? next.toUTC().toISO() : null;
}

/** What a clock shows, as if it stood in UTC: the rules know no zones. */
function clockTime(time: DateTime): number {
  return time.setZone("utc", { keepLocalTime: true }).toMillis();
}

function momentOf(shown: Date, zone: string): DateTime {
  return DateTime.fromJSDate(shown, { zone: "utc" }).setZone(zone, { keepLocalTime: true });
}

function endOf(until: string | undefined, zone: string): DateTime | undefined {
  if (!until) return undefined;
  const end = DateTime.fromISO(until, { zone });
  return until.includes("T") ? end : end.endOf("day");
}

const PATIENCE_MS = 1_000;

/**
 * Some rules are looked for without end, such as every full hour at half past. Nothing but a time limit leads out of
 * that: it throws.
 */
function inTime<Result>(find: () => Result): Result {
  return runInNewContext("find()", { find }, { timeout: PATIENCE_MS });
}
