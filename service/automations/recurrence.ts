import { createRequire } from "node:module";
import { runInNewContext } from "node:vm";
import { DateTime, IANAZone } from "luxon";
import type { ScheduleTrigger } from "@/api/types";
import { HOUR_MS, MINUTE_MS } from "@/shared/durations";
import { inWorker } from "../long-work/in-worker";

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
  const isKnown = [...parts].every(([key, value]) => VALUES[key]?.test(value));
  return parts.has("FREQ") && isKnown && endOf(parts.get("UNTIL"), "utc")?.isValid !== false;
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
  MINUTELY: MINUTE_MS,
  HOURLY: HOUR_MS,
  DAILY: 24 * HOUR_MS,
  WEEKLY: 7 * 24 * HOUR_MS,
};

/** How long a search may take in all. */
const PATIENCE_MS = 1000;
/** Nearly every schedule is found in a moment. Others are looked for beside the service. */
export const SHORT_PATIENCE_MS = 20;

/** The same as `nextRun`, without holding up anybody. */
export function findNextRun(
  schedule: Schedule,
  after: number,
  shortPatienceMs = SHORT_PATIENCE_MS,
): string | null | Promise<string | null> {
  try {
    return nextRun(schedule, after, shortPatienceMs);
  } catch {
    return inWorker("nextRun", schedule, after, PATIENCE_MS);
  }
}

/**
 * When a schedule comes due next after a moment; null when it never does again. Its times are those that clocks in its
 * zone show, in summer as in winter.
 */
export function nextRun(
  { rrule_expression, timezone, start_at }: Schedule,
  after: number,
  patienceMs = PATIENCE_MS,
): string | null {
  const zone = timezone ?? "system";
  const parts = partsOf(rrule_expression);
  const last = endOf(parts.get("UNTIL"), zone);
  parts.delete("UNTIL");
  const options = RRule.parseString([...parts].map((part) => part.join("=")).join(";"));
  const step = (STEPS_MS[parts.get("FREQ") ?? ""] ?? 0) * (options.interval ?? 1);

  const time = DateTime.fromMillis(after, { zone });
  // What comes every hour or more often does so in both of the hours that clocks show alike.
  const isFrequent = step > 0 && step <= HOUR_MS;
  const isSetBack = isFrequent && time.plus(step).offset < time.offset;
  const from = clockTime(time) - (isSetBack ? HOUR_MS : 0);
  let start = clockTime(DateTime.fromISO(start_at, { zone }).startOf("minute"));
  if (step > 0 && !options.count && start < from) start += Math.floor((from - start) / step) * step;

  const rule = new RRule({ ...options, dtstart: new Date(start) }, true);
  const next = inTime(() => {
    for (let shown = rule.after(new Date(from)); shown; shown = rule.after(shown)) {
      const moment = momentOf(shown, zone);
      const moments = isFrequent ? moment.getPossibleOffsets() : [moment];
      // Clocks that are set back show times that have been already.
      const found = moments.find((each) => each.toMillis() > after);
      if (found) return found;
    }
    return null;
  }, patienceMs);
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

/**
 * Some rules are looked for without end, such as every full hour at half past. Nothing but a time limit leads out of
 * that: it throws.
 */
function inTime<Result>(find: () => Result, patienceMs: number): Result {
  return runInNewContext("find()", { find }, { timeout: Math.max(1, Math.ceil(patienceMs)) });
}
