import type { AutomationTrigger, BlueprintChannel, EventTrigger, ScheduleTrigger } from "@/api/types";

/** One of the things that start an automation, as lists show it. */
export type AutomationTriggerItem =
  | { readonly type: "schedule"; readonly id: string; readonly trigger: ScheduleTrigger }
  | { readonly type: "event"; readonly id: string; readonly trigger: EventTrigger }
  | { readonly type: "channel"; readonly id: string; readonly channel: BlueprintChannel };

/** Schedules first, then events, then channels. A kind of trigger that this version doesn't know is left out. */
export function buildAutomationTriggerItems(
  triggers: readonly AutomationTrigger[] = [],
  channels: readonly BlueprintChannel[] = [],
): AutomationTriggerItem[] {
  return [
    ...triggers.flatMap((trigger): AutomationTriggerItem[] =>
      trigger.type === "rrule" ? [{ type: "schedule", id: trigger.id, trigger }] : [],
    ),
    ...triggers.flatMap((trigger): AutomationTriggerItem[] =>
      trigger.type === "event" ? [{ type: "event", id: trigger.id, trigger }] : [],
    ),
    ...channels.map((channel): AutomationTriggerItem => ({ type: "channel", id: channel.id, channel })),
  ];
}
