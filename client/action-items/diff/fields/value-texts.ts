/*
 * Words the raw values of proposals for people. Describers that need the clock or the event schema
 * are made by functions that take these and return a Describe. Fields are compared by the
 * resulting texts unless told otherwise, so two values with the same wording count as unchanged.
 */
import type { AutomationTrigger, EventTriggerSchema } from "@/api/types";
import { type Clock, describeDate } from "@/client/action-items/fields/chips/summary-texts";
import { describeRecurrenceRule } from "@/client/core/format/recurrence-rule";
import { capitalize } from "@/client/core/format/words";
import { eventTriggerDisplay } from "@/client/things/automation/event-triggers";
import { describeSchedule } from "@/client/things/schedule/describe-schedule";
import { valueText } from "@/shared/action-items/record/action-value";
import { listIn } from "@/shared/plain-values";

// Proposals hold whatever the assistant wrote down: each of these takes any value, and gives null for none.

export type Describe = (value: unknown) => string | null;

export const plainText: Describe = (value) =>
  value === null || value === undefined ? null : valueText(value);

/** Two lists with the same entries are the same, in whatever order. One that people emptied is stored as none. */
export const sortedList: Describe = (value) => textsIn(value).toSorted().join(" - ");

/**
 * An empty list joins to an empty string, which becomes null and leaves the wording for "nothing"
 * to the caller. The order of the entries is kept.
 */
export const commaList: Describe = (value) => textsIn(value).join(", ") || null;

/**
 * Lowercased first, so that "OPEN" and "open" give the same text.
 */
export const gitHubState: Describe = (value) => {
  const state = plainText(value);
  return state && capitalize(state.toLowerCase());
};

const TASK_STATES: Readonly<Record<string, string>> = { needsAction: "To do", completed: "Completed" };

/**
 * A status that isn't in the table is shown as it came.
 */
export const taskStatus: Describe = (value) => {
  const status = plainText(value);
  return status && (Object.hasOwn(TASK_STATES, status) ? (TASK_STATES[status] ?? status) : status);
};

export const enabledLabel: Describe = (value) =>
  typeof value === "boolean" ? (value ? "Enabled" : "Disabled") : null;

/**
 * Never gives null: a missing value reads like false, so the two don't count as different.
 */
export const inheritance: Describe = (value) =>
  value === true ? "Inherit permissions from parent folder" : "Do not inherit permissions from parent folder";

export const recurrence: Describe = (value) => {
  const rule = plainText(value);
  return rule ? describeRecurrenceRule(rule) : null;
};

/**
 * Object() turns null into an empty object, so reading origin_name can't throw. Channels without a
 * name are dropped.
 */
export const channelNames: Describe = (value) =>
  listIn(value)
    .map((channel) => plainText(Object(channel).origin_name) ?? "")
    .filter(Boolean)
    .join(", ") || null;

export function dateTime(clock: Clock): Describe {
  return (value) => {
    const text = plainText(value);
    return text ? describeDate(text, true, clock) : null;
  };
}

/** The day alone counts: a task is due at midnight somewhere else. */
export function day(clock: Clock): Describe {
  // Keeps the first ten characters: "2027-03-05T00:00:00Z" becomes "2027-03-05", and no time is
  // left that a time zone could move to another day.
  return (value) => {
    const text = plainText(value);
    return text ? describeDate(text.slice(0, "2027-01-08".length), false, clock) : null;
  };
}

/** What starts an automation, a line for each. */
export function triggerSummary(schema: EventTriggerSchema | undefined, { use24h }: Clock): Describe {
  return (value) =>
    listIn(value)
      .map((trigger) => (isTrigger(trigger) ? describeTrigger(trigger, schema, use24h) : valueText(trigger)))
      .join("\n") || null;
}

/**
 * Checks only the one string that the kind needs: rrule_expression for "rrule", event_type for the
 * rest. What fails is written out by valueText.
 */
function isTrigger(value: unknown): value is AutomationTrigger {
  const { type, rrule_expression, event_type } = Object(value);
  return typeof (type === "rrule" ? rrule_expression : event_type) === "string";
}

function describeTrigger(
  trigger: AutomationTrigger,
  schema: EventTriggerSchema | undefined,
  use24h: boolean,
): string {
  if (trigger.type === "rrule") return describeSchedule(trigger, use24h);
  const { systemLabel, eventTypeLabel, filterSummary } = eventTriggerDisplay(trigger, schema);
  // With all three parts this gives, for example, "GitHub: Issue opened (bug)".
  const name = systemLabel ? `${systemLabel}: ${eventTypeLabel}` : eventTypeLabel;
  return filterSummary ? `${name} (${filterSummary})` : name;
}

function textsIn(value: unknown): readonly string[] {
  return listIn(value).map(valueText);
}
