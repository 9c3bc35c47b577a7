/*
 * Turns event triggers into labels, icons and a line of text about their filters. One path serves
 * views with icons, the other lists of plain words. Both look the trigger up in the schema, first
 * its system and then its event type, and share the helpers that write out the filters. A missing
 * schema or an unknown event is no error: the raw event type is the label of last resort.
 */
import type { EventTrigger, EventTriggerSchema, ExternalChannelType } from "@/api/types";
import { capitalize } from "@/client/core/format/words";
import { providerChannelTypes } from "@/client/kit/forms/channel-types";

/** The system that an event comes from: "slack" of "slack.reaction_added". */
export function eventSystemKey(eventType: string): string {
  // A type without a dot is its own key. `split` gives at least one element here, so the fallback
  // only satisfies the type checker.
  return eventType.split(".", 1)[0] ?? eventType;
}

interface EventTriggerDisplay {
  readonly channelType: ExternalChannelType | null;
  readonly systemLabel: string | null;
  readonly eventTypeLabel: string;
  readonly iconUrl: string | null;
  readonly iconAlt: string;
  readonly filterSummary: string | null;
}

/** How a trigger is shown. What the service says of it goes before what is known of all events. */
export function eventTriggerDisplay(
  trigger: EventTrigger,
  schema: EventTriggerSchema | undefined,
): EventTriggerDisplay {
  const system = schema?.systems.find(({ key }) => key === trigger.event_system_key);
  const eventType = system?.event_types.find(({ type }) => type === trigger.event_type);
  // Without a key on the trigger the start of its type decides, so "slack.reaction_added" is
  // looked up as "slack".
  const channelSystem = trigger.event_system_key ?? eventSystemKey(trigger.event_type);
  const eventTypeLabel = trigger.event_type_label ?? eventType?.label ?? trigger.event_type;
  const systemLabel = trigger.event_system_label ?? system?.label ?? null;
  // Kept apart from the system's icon because the alt text depends on which of them is shown: the
  // event's label for this one, the system's label for the other.
  const typeIconUrl = trigger.event_type_icon_url ?? eventType?.icon_url;
  return {
    channelType: providerChannelTypes[channelSystem] ?? null,
    systemLabel,
    eventTypeLabel,
    iconUrl: typeIconUrl ?? trigger.event_system_icon_url ?? system?.icon_url ?? null,
    iconAlt: typeIconUrl ? eventTypeLabel : (systemLabel ?? eventTypeLabel),
    filterSummary: describeFilters(trigger),
  };
}

interface EventTriggerDescription {
  readonly label: string;
  readonly description: string | null;
  readonly systemLabel?: string | undefined;
}

/** The same in words alone, for lists that show no icons. */
export function describeEventTrigger(
  trigger: EventTrigger,
  schema: EventTriggerSchema | undefined,
): EventTriggerDescription {
  // `||` lets an empty key fall back to the start of the event type too, not just a missing one.
  const systemKey = trigger.event_system_key || eventSystemKey(trigger.event_type);
  const system = schema?.systems.find(({ key }) => key === systemKey);
  const eventType = system?.event_types.find(({ type }) => type === trigger.event_type);
  return {
    label: eventType?.label ?? trigger.event_type,
    description: describeFilters(trigger),
    systemLabel: system?.label,
  };
}

/** Where events come in, and which of them count: "Repository name: website · Label: bug". */
function describeFilters({ event_type, filters, data }: EventTrigger): string | null {
  // The URL stands alone here: filters of a webhook are left out. Without a URL that is text, they
  // are listed as for other events.
  if (event_type === "webhook.received" && typeof data?.url === "string") return `Webhook URL: ${data.url}`;
  const parts = Object.entries(filters ?? {}).map(
    ([key, value]) => `${filterName(key)}: ${valueText(value)}`,
  );
  if (event_type === "ingress_email.received" && typeof data?.email_address === "string") {
    // Unlike a webhook's URL, the address joins the filters and comes before them.
    parts.unshift(`Email Address: ${data.email_address}`);
  }
  return parts.length > 0 ? parts.join(" · ") : null;
}

function filterName(key: string): string {
  return capitalize(key.replaceAll("_", " ").toLowerCase());
}

function valueText(value: unknown): string {
  // Items may be options or plain values: `[{ id: "1", label: "bug" }, { id: "2" }, "x"]` becomes
  // "bug, 2, x".
  if (Array.isArray(value)) return value.map((item) => labelOf(item) ?? String(item)).join(", ");
  if (typeof value === "object" && value !== null) return labelOf(value) ?? JSON.stringify(value);
  return typeof value === "string" ? value : "";
}

/** What was chosen from a list has a name; what was typed is its own. */
function labelOf(option: unknown): string | undefined {
  if (typeof option !== "object" || option === null) return undefined;
  const { label, id } = option as { readonly label?: unknown; readonly id?: unknown };
  // The order matters: the id is shown only when there is no label that is text.
  return [label, id].find((text) => typeof text === "string");
}
