import type { PromptBlueprint } from "@/api/types";

/**
 * When its schedules start an automation next, if it is on. Read from the definition itself, which is there as soon as
 * somebody turns the automation on or off.
 */
export function nextScheduledRun({ enabled, triggers = [] }: PromptBlueprint): string | undefined {
  const times = triggers.flatMap((trigger) => (trigger.type === "rrule" && trigger.next_run_at) || []);
  return enabled ? times.toSorted((a, b) => Date.parse(a) - Date.parse(b))[0] : undefined;
}
