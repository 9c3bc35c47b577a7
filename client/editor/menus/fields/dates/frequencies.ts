import type { DateTime } from "luxon";
import { describeRecurrenceRule, parseRRuleMap } from "@/client/core/format/recurrence-rule";
import { buildRRule } from "@/client/things/schedule/build-rrule";
import { getFrequencyOptions } from "@/client/things/schedule/describe-schedule";
import {
  DEFAULT_CUSTOM_CONFIG,
  getLocalTimeZone,
  type ScheduleConfig,
  type ScheduleFrequency,
} from "@/client/things/schedule/schedule";
import { canonicalRRule, parseScheduleTrigger } from "@/client/things/schedule/schedule-trigger";

const PREFIX = "RRULE:";

/** The choices of the picker. "stored" stands for a rule that none of the others can say. */
export type Frequency = ScheduleFrequency | "never" | "stored";

/** The choice that a recurrence rule stands for, for an event that begins at `start`; null when it happens once. */
export function readRecurrence(rule: string | null, start: DateTime): ScheduleConfig | null {
  if (!rule) return null;
  const rrule_expression = withoutWeekStart(rule);
  return parseScheduleTrigger({ rrule_expression, timezone: start.zoneName, start_at: start.toISO() });
}

/** The rule for it. What says the same as before stays as it was written. */
export function writeRecurrence(recurrence: ScheduleConfig | null, before: string | null): string | null {
  if (!recurrence) return null;
  const rule = buildRRule(recurrence);
  const meaning = (text: string) => canonicalRRule(withoutWeekStart(text), recurrence.startTime);
  if (before && meaning(before) === meaning(rule)) return before;
  // Some systems write a word in front of their rules.
  return before?.startsWith(PREFIX) ? PREFIX + rule : rule;
}

/** Other systems say on which day a week begins. That matters only to what skips weeks. */
function withoutWeekStart(rule: string): string {
  return Number(parseRRuleMap(rule).get("INTERVAL") ?? 1) > 1 ? rule : rule.replace(/;?WKST=\w+/i, "");
}

export function frequencyOf(recurrence: ScheduleConfig | null): Frequency {
  if (!recurrence) return "never";
  return recurrence.rawRRule === undefined ? recurrence.frequency : "stored";
}

export function frequencyChoices(recurrence: ScheduleConfig | null, start: DateTime) {
  const current = frequencyOf(recurrence);
  const stored = { value: "stored", label: describeRecurrenceRule(recurrence?.rawRRule ?? "") } as const;
  return [
    ...(current === "stored" ? [stored] : []),
    { value: "never", label: "Does not repeat" } as const,
    // An event that happens just once has no rule, unless another system gave it one.
    ...getFrequencyOptions(start).filter(({ value }) => value !== "once" || current === "once"),
  ];
}

export function withFrequency(
  recurrence: ScheduleConfig | null,
  frequency: Frequency,
  start: DateTime,
): ScheduleConfig | null {
  if (frequency === "never") return null;
  if (frequency === "stored") return recurrence;
  const { hour, minute } = start;
  const customConfig = frequency === "custom" ? DEFAULT_CUSTOM_CONFIG : undefined;
  return {
    startDate: start,
    startTime: { hour, minute },
    timezone: getLocalTimeZone(),
    frequency,
    customConfig,
  };
}
