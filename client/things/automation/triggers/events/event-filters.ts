import type {
  EventTriggerFilter,
  EventTriggerFilterOption,
  EventTriggerFilterValues,
  EventTriggerSchema,
  EventTriggerType,
} from "@/api/types";

export type FilterValue = EventTriggerFilterValues[string];

/** What every control of a filter gets. */
export interface EventFilterProps {
  readonly filter: EventTriggerFilter;
  readonly value: FilterValue | undefined;
  readonly onChange: (value: FilterValue | undefined) => void;
}

/** What the schema says of an event, whichever system it belongs to. */
export function findEventType(
  schema: EventTriggerSchema | undefined,
  eventType: string,
): EventTriggerType | undefined {
  return schema?.systems.flatMap(({ event_types }) => event_types).find(({ type }) => type === eventType);
}

/** The filters with a value set. An empty value leaves no filter behind. */
export function withFilter(
  filters: EventTriggerFilterValues,
  key: string,
  value: FilterValue | undefined,
): EventTriggerFilterValues {
  const { [key]: _, ...others } = filters;
  return optionsOf(value).some(({ id }) => id !== "") ? { ...filters, [key]: value as FilterValue } : others;
}

/** A filter's value as a list, however it is stored. */
export function optionsOf(value: FilterValue | undefined): readonly EventTriggerFilterOption[] {
  if (value === undefined) return [];
  if (typeof value === "string") return [{ id: value }];
  return Array.isArray(value) ? value : [value];
}

export function areRequiredFiltersSet(
  definitions: readonly EventTriggerFilter[],
  filters: EventTriggerFilterValues,
): boolean {
  return definitions.every(({ key, required }) => !required || key in filters);
}
