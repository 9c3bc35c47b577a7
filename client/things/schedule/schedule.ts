import { DateTime, Info } from "luxon";

export interface TimeOfDay {
  readonly hour: number;
  readonly minute: number;
}

export type ScheduleFrequency = "once" | "daily" | "weekdays" | "weekly" | "monthly" | "annually" | "custom";

/** What people set up when they make a schedule. It is stored as a recurrence rule. */
export interface ScheduleConfig {
  /** A day of the schedule's own zone: its year, month and day count, not the moment. */
  readonly startDate: DateTime;
  readonly startTime: TimeOfDay;
  readonly timezone: string;
  readonly frequency: ScheduleFrequency;
  /** Stays while another frequency is chosen. */
  readonly customConfig?: CustomScheduleConfig | undefined;
  /** A stored rule that none of these settings can say. It is kept to the letter, whatever else is set. */
  readonly rawRRule?: string | undefined;
}

export type ScheduleUnit = "minute" | "hour" | "day" | "week" | "month" | "year";

export interface CustomScheduleConfig {
  readonly interval: number;
  readonly unit: ScheduleUnit;
  /** Sunday is 0. For minutes, hours and weeks only. */
  readonly daysOfWeek?: readonly number[] | undefined;
  readonly endType: "never" | "date" | "occurrences";
  /** The last day. */
  readonly endDate?: DateTime | undefined;
  readonly endOccurrences?: number | undefined;
  /** When it runs within a day. For minutes and hours only. */
  readonly timeWindow?: TimeWindow | undefined;
}

export interface TimeWindow {
  readonly from: TimeOfDay;
  readonly to: TimeOfDay;
}

export const DAY_CODES: readonly string[] = ["SU", "MO", "TU", "WE", "TH", "FR", "SA"];
export const SHORT_DAY_NAMES: readonly string[] = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"];
export const LONG_DAY_NAMES: readonly string[] = [
  "Sunday",
  "Monday",
  "Tuesday",
  "Wednesday",
  "Thursday",
  "Friday",
  "Saturday",
];
export const ALL_DAYS = [0, 1, 2, 3, 4, 5, 6] as const;
const MONDAY = 1;
export const WORKING_DAYS: readonly number[] = [1, 2, 3, 4, 5];

export const CUSTOM_UNITS: readonly {
  readonly value: ScheduleUnit;
  readonly singular: string;
  readonly plural: string;
}[] = [
  { value: "minute", singular: "Minute", plural: "Minutes" },
  { value: "hour", singular: "Hour", plural: "Hours" },
  { value: "day", singular: "Day", plural: "Days" },
  { value: "week", singular: "Week", plural: "Weeks" },
  { value: "month", singular: "Month", plural: "Months" },
  { value: "year", singular: "Year", plural: "Years" },
];

export const DEFAULT_TIME_WINDOW: TimeWindow = { from: { hour: 9, minute: 0 }, to: { hour: 17, minute: 0 } };

export const DEFAULT_CUSTOM_CONFIG: CustomScheduleConfig = {
  interval: 1,
  unit: "week",
  daysOfWeek: WORKING_DAYS,
  endType: "never",
};

/** Every working day at the next full hour. */
export function defaultScheduleConfig(now: DateTime = DateTime.now()): ScheduleConfig {
  const start = now.plus({ hours: 1 }).startOf("hour");
  return {
    startDate: start,
    startTime: { hour: start.hour, minute: 0 },
    timezone: getLocalTimeZone(),
    frequency: "weekdays",
    customConfig: DEFAULT_CUSTOM_CONFIG,
  };
}

export function getLocalTimeZone(): string {
  return DateTime.local().zoneName;
}

/** The day that a week begins with where the user lives. */
export function weekStartDay(): (typeof ALL_DAYS)[number] {
  return ALL_DAYS[Info.getStartOfWeek() % ALL_DAYS.length] ?? MONDAY;
}

export function sortDaysByWeekStart(days: readonly number[], firstDay: number = weekStartDay()): number[] {
  const place = (day: number) => (day - firstDay + ALL_DAYS.length) % ALL_DAYS.length;
  return days.toSorted((one, other) => place(one) - place(other));
}

/** Sunday is 0, as in `daysOfWeek`. */
export function dayOfWeek(date: DateTime): number {
  return date.weekday % ALL_DAYS.length;
}

/** The 15th is in the third week of its month, on whatever day the month began. */
export function weekOfMonth(date: DateTime): number {
  return Math.ceil(date.day / ALL_DAYS.length);
}
