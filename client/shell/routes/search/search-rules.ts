/** What stands in an address before anybody has looked at it. */
export type RawSearch = Readonly<Record<string, unknown>>;

export const SORT_DIRECTIONS = ["asc", "desc"] as const;

/**
 * A page's parameters as they passed their tests. Each is named even when it failed: the router would keep the unchecked
 * value of one that is left out.
 */
export function checked<Search extends object>(search: Search): Partial<Search> {
  return search;
}

/** The value if the page knows it. Others count as absent. */
export function knownValue<Value extends string>(value: unknown, known: readonly Value[]): Value | undefined {
  return known.find((candidate) => candidate === value);
}

/** A single value stands for a list of one; of a given list what is known stays, even if that is nothing. */
export function knownValues<Value extends string>(
  value: unknown,
  known: readonly Value[],
): Value[] | undefined {
  if (Array.isArray(value)) return value.filter((member): member is Value => known.includes(member));
  const single = knownValue(value, known);
  return single && [single];
}

/** Each of the known values at most once; without any the list counts as absent. */
export function knownMembers<Value extends string>(
  value: unknown,
  known: readonly Value[],
): Value[] | undefined {
  const found = Array.isArray(value) ? knownValues([...new Set(value)], known) : undefined;
  return found?.length ? found : undefined;
}

/** Half a list of people would share what the whole one doesn't: one wrong member drops them all. */
export function textList(value: unknown): string[] | undefined {
  return Array.isArray(value) && value.every((member) => typeof member === "string") ? value : undefined;
}

/** An ISO date, with a time or without. */
export function dateTimeText(value: unknown): string | undefined {
  const isDateTime =
    typeof value === "string" && /^\d{4}-\d{2}-\d{2}/.test(value) && !Number.isNaN(Date.parse(value));
  return isDateTime ? value : undefined;
}

/** With time, seconds and zone, as the service takes it: a day alone isn't the same moment everywhere. */
export function momentText(value: unknown): string | undefined {
  const text = dateTimeText(value);
  return text && /T\d{2}:\d{2}:\d{2}(\.\d+)?(Z|[+-]\d{2}:\d{2})$/.test(text) ? text : undefined;
}

/** For what an address can ask for but not refuse. */
export function isOn(value: unknown): true | undefined {
  return value === true ? true : undefined;
}
