/*
 * Tells apart the ways to start an automation by their `type` and gives each a label. Only events
 * need the schema for theirs.
 */
import type { EventTriggerSchema, ExternalChannelType } from "@/api/types";

/** What can start an automation. */
export type TriggerKind =
  | { readonly type: "channel"; readonly channelType: ExternalChannelType }
  | { readonly type: "event"; readonly eventType: string }
  | { readonly type: "schedule" };

export function getTriggerKindLabel(kind: TriggerKind, schema: EventTriggerSchema | undefined): string {
  switch (kind.type) {
    case "channel":
      return "When @Korvel is mentioned";
    case "schedule":
      return "Run on a schedule";
    case "event": {
      const eventTypes = schema?.systems.flatMap(({ event_types }) => event_types) ?? [];
      // An event that the schema lacks, or a schema not loaded yet, leaves the raw event type as
      // the label.
      return eventTypes.find(({ type }) => type === kind.eventType)?.label ?? kind.eventType;
    }
  }
}
