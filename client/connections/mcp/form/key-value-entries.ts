import { MASKED_VALUE } from "@/shared/connections/masked-value";

/** One header or variable, as it was typed. */
export interface KeyValueEntry {
  readonly key: string;
  readonly value: string;
  /** The service has a value, which it tells nobody: an empty field keeps it. */
  readonly isStored?: boolean;
}

export function entriesOf(values: Readonly<Record<string, string>> | null | undefined): KeyValueEntry[] {
  return Object.entries(values ?? {}).map(([key, value]) =>
    value === MASKED_VALUE ? { key, value: "", isStored: true } : { key, value },
  );
}

/** As they are sent: without what is incomplete, the last one of a name. Null when nothing is left. */
export function valuesOf(entries: readonly KeyValueEntry[]): Record<string, string> | null {
  const values = entries.flatMap(({ key, value, isStored }) => {
    const sent = value.trim() || (isStored && MASKED_VALUE);
    return key.trim() && sent ? [[key.trim(), sent] as const] : [];
  });
  return values.length > 0 ? Object.fromEntries(values) : null;
}

export function withEntry(
  entries: readonly KeyValueEntry[],
  index: number,
  changes: Partial<KeyValueEntry>,
): KeyValueEntry[] {
  return entries.map((entry, place) => (place === index ? { ...entry, ...changes } : entry));
}

/** Sets the value under a name: of its first entry, or of a new one. */
export function withValue(entries: readonly KeyValueEntry[], key: string, value: string): KeyValueEntry[] {
  const index = entries.findIndex((entry) => entry.key === key);
  return index < 0 ? [...entries, { key, value }] : withEntry(entries, index, { value });
}
