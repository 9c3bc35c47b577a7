import type { CustomScheduleConfig, ScheduleUnit, TimeOfDay } from "./schedule";

/** Steps after which the minutes of the next hour are the same again. */
export const MINUTE_WINDOW_INTERVALS: readonly number[] = [1, 2, 3, 4, 5, 6, 10, 12, 15, 20, 30];

const LAST_HOUR = 23;
const LAST_MINUTE = 59;
const HOUR_MINUTES = 60;

interface RunTimes {
  readonly hours: readonly number[];
  readonly minutes: readonly number[];
}

/** At which times a window can end: at its later runs or, when it runs by the minute, at the last run of each hour. */
export function stepTimes(unit: ScheduleUnit, from: TimeOfDay, interval: number): TimeOfDay[] {
  if (unit === "minute") {
    if (from.minute !== 0 || !MINUTE_WINDOW_INTERVALS.includes(interval)) return [];
    return hoursFrom(from.hour, 1).map((hour) => ({ hour, minute: HOUR_MINUTES - interval }));
  }
  const step = Math.max(1, interval);
  return hoursFrom(from.hour + step, step).map((hour) => ({ hour, minute: from.minute }));
}

function hoursFrom(first: number, step: number): number[] {
  const count = Math.max(0, Math.floor((LAST_HOUR - first) / step) + 1);
  return Array.from({ length: count }, (_, index) => first + index * step);
}

/** The hours and minutes at which a schedule with a time window runs; null when it has no window or never runs in it. */
export function windowRunTimes({ unit, interval, timeWindow }: CustomScheduleConfig): RunTimes | null {
  if (!timeWindow || (unit !== "minute" && unit !== "hour")) return null;
  const { from, to } = timeWindow;
  const steps = stepTimes(unit, from, interval).filter((time) => minuteOfDay(time) <= minuteOfDay(to));
  if (steps.length === 0) return null;
  const hours = steps.map(({ hour }) => hour);
  if (unit === "hour") return { hours: [from.hour, ...hours], minutes: [from.minute] };
  return { hours, minutes: Array.from({ length: HOUR_MINUTES / interval }, (_, index) => index * interval) };
}

/** Moves interval and window to what a rule can say. */
export function normalizeCustomConfig(config: CustomScheduleConfig): CustomScheduleConfig {
  const { unit, timeWindow } = config;
  if (!timeWindow) return config;
  if (unit !== "minute" && unit !== "hour") return { ...config, timeWindow: undefined };
  const { from, interval } =
    unit === "minute"
      ? minuteSteps(config.interval, timeWindow.from)
      : hourSteps(config.interval, timeWindow.from);
  const steps = stepTimes(unit, from, interval);
  const to = steps.findLast(({ hour }) => hour <= timeWindow.to.hour) ?? steps[0] ?? timeWindow.to;
  return { ...config, interval, timeWindow: { from, to } };
}

function minuteSteps(interval: number, from: TimeOfDay) {
  const allowed = MINUTE_WINDOW_INTERVALS.findLast((each) => each <= interval) ?? 1;
  return { from: { hour: from.hour, minute: 0 }, interval: allowed };
}

/** A window holds two runs at least. */
function hourSteps(interval: number, from: TimeOfDay) {
  const hour = Math.min(from.hour, LAST_HOUR - 1);
  return { from: { hour, minute: from.minute }, interval: Math.min(interval, LAST_HOUR - hour) };
}

/** The window that a rule's hours and minutes make, if they do. */
export function timeWindowFromRule(
  parts: ReadonlyMap<string, string>,
): Required<Pick<CustomScheduleConfig, "unit" | "interval" | "timeWindow">> | null {
  const frequency = parts.get("FREQ");
  const isByDay = frequency === "DAILY" || (frequency === "WEEKLY" && parts.has("BYDAY"));
  if (!isByDay || (parts.get("INTERVAL") ?? "1") !== "1" || !parts.has("BYMINUTE")) return null;
  const hours = parseNumberList(parts.get("BYHOUR"), LAST_HOUR, 0);
  const minutes = parseNumberList(parts.get("BYMINUTE"), LAST_MINUTE, 0);
  const [firstHour, lastHour] = [hours?.[0], hours?.at(-1)];
  const minute = minutes?.[0];
  if (!hours || !minutes || firstHour === undefined || lastHour === undefined || minute === undefined)
    return null;

  const hourStep = commonStep(hours);
  if (minutes.length === 1 && hourStep) {
    const timeWindow = { from: { hour: firstHour, minute }, to: { hour: lastHour, minute } };
    return { unit: "hour", interval: hourStep, timeWindow };
  }
  const minuteStep = commonStep(minutes);
  const fillsHours = minuteStep && minute === 0 && minutes.length * minuteStep === HOUR_MINUTES;
  if (!fillsHours || (hours.length > 1 && hourStep !== 1)) return null;
  const timeWindow = {
    from: { hour: firstHour, minute: 0 },
    to: { hour: lastHour, minute: HOUR_MINUTES - minuteStep },
  };
  return { unit: "minute", interval: minuteStep, timeWindow };
}

/** The numbers of a list such as "9,17" in their order; null when one of them is none. */
export function parseNumberList(text: string | undefined, max: number, fallback: number): number[] | null {
  if (text === undefined) return [fallback];
  const items = text.split(",");
  const isValid = items.every((item) => /^\d{1,2}$/.test(item) && Number(item) <= max);
  return isValid ? [...new Set(items.map(Number))].sort((one, other) => one - other) : null;
}

function commonStep(numbers: readonly number[]): number | undefined {
  const gaps = numbers.slice(1).map((number, index) => number - (numbers[index] ?? 0));
  return gaps.every((gap) => gap === gaps[0]) ? gaps[0] : undefined;
}

function minuteOfDay({ hour, minute }: TimeOfDay): number {
  return hour * HOUR_MINUTES + minute;
}

const QUARTER = 15;

export const QUARTER_HOURS: readonly TimeOfDay[] = hoursFrom(0, 1).flatMap((hour) =>
  [0, QUARTER, 2 * QUARTER, 3 * QUARTER].map((minute) => ({ hour, minute })),
);

/** When a window can begin. What leaves no room for a second run can't be chosen. */
export function windowStartOptions(unit: ScheduleUnit, interval: number, start: TimeOfDay) {
  if (unit === "minute")
    return hoursFrom(0, 1).map((hour) => ({ time: { hour, minute: 0 }, disabled: false }));
  const isListed = start.minute % QUARTER === 0;
  const times = isListed
    ? QUARTER_HOURS
    : [...QUARTER_HOURS, start].sort((one, other) => minuteOfDay(one) - minuteOfDay(other));
  return times.map((time) => ({ time, disabled: time.hour + interval > LAST_HOUR }));
}

const MAX_INTERVAL = 99;

export function maxInterval({ unit, timeWindow }: CustomScheduleConfig): number {
  return unit === "hour" && timeWindow ? LAST_HOUR - timeWindow.from.hour : MAX_INTERVAL;
}
