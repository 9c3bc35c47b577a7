import { useApiQuery } from "@/client/core/api/queries";
import { useEventTriggerSchema } from "@/client/things/automation/use-event-trigger-schema";
import { MINUTE_MS } from "@/shared/durations";
import { SCHEDULE_KEY } from "./dialog-state";
import { channelTypeOf } from "./trigger-systems";

/** Another system is seldom connected within a minute, and then the list is asked for anew. */
const FRESH_MS = MINUTE_MS;

/** What can start automations besides time. A list that doesn't load counts as empty. */
export function useTriggerSources() {
  const channelTypes = useApiQuery("get", "/blueprint_channel_types", {}, { staleTime: FRESH_MS });
  const schema = useEventTriggerSchema();
  return {
    channelTypes: channelTypes.data?.data ?? [],
    eventSystems: schema.data?.data.systems ?? [],
    isLoading: channelTypes.isLoading || schema.isLoading,
  };
}

/** What people call a system; one that nobody knows is called by its key. */
export function useTriggerSystemLabel(systemKey: string): string {
  const { channelTypes, eventSystems } = useTriggerSources();
  if (systemKey === SCHEDULE_KEY) return "Schedule";
  return (
    channelTypeOf(channelTypes, systemKey)?.name ??
    eventSystems.find(({ key }) => key === systemKey)?.label ??
    systemKey
  );
}
