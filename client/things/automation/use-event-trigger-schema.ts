import type { EventTrigger } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { eventTriggerDisplay } from "./event-triggers";

/** Another system is seldom connected within a minute, and then the list is asked for anew. */
const FRESH_MS = 60_000;

/** All events that can start automations. */
export function useEventTriggerSchema() {
  return useApiQuery("get", "/event_triggers/schema", {}, { staleTime: FRESH_MS });
}

export function useEventTriggerDisplay(trigger: EventTrigger) {
  return eventTriggerDisplay(trigger, useEventTriggerSchema().data?.data);
}
