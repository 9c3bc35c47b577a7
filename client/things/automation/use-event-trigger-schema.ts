import type { EventTrigger } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { MINUTE_MS } from "@/shared/durations";
import { eventTriggerDisplay } from "./event-triggers";

/** Another system is seldom connected within a minute, and then the list is asked for anew. */
const FRESH_MS = MINUTE_MS;

/** All events that can start automations. */
export function useEventTriggerSchema() {
  return useApiQuery("get", "/event_triggers/schema", {}, { staleTime: FRESH_MS });
}

export function useEventTriggerDisplay(trigger: EventTrigger) {
  return eventTriggerDisplay(trigger, useEventTriggerSchema().data?.data);
}
