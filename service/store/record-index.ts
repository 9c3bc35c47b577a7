import type { Collection, Store, StoredRecord } from "./store";

/** The value under which a record is looked for, or several; null when nobody looks for it. */
export type KeyOf<T> = (record: T) => string | readonly string[] | null;

/**
 * Finds records by a value that they hold, however many others there are:
 * `const viewsOf = lookup(canvasViews, (view) => view.user_id)`, then `viewsOf(store, person.id)`.
 */
export function lookup<T extends StoredRecord>(
  records: (store: Store) => Collection<T>,
  keyOf: KeyOf<T>,
): (store: Store, key: string) => readonly T[] {
  return (store, key) => records(store).listBy(keyOf, key);
}

/** The records of a collection by one of their values, in the order in which they came to have it. */
export class RecordIndex<T extends StoredRecord> {
  private readonly keyOf: KeyOf<T>;
  private readonly found = new Map<string, Map<string, T>>();

  constructor(keyOf: KeyOf<T>, records: Iterable<T>) {
    this.keyOf = keyOf;
    for (const record of records) this.change(undefined, record);
  }

  list(key: string): readonly T[] {
    return [...(this.found.get(key)?.values() ?? [])];
  }

  change(previous: T | undefined, record: T | undefined): void {
    const now = this.keysOf(record);
    for (const key of this.keysOf(previous)) if (previous && !now.includes(key)) this.remove(key, previous);
    if (!record) return;
    for (const key of now) {
      const group = this.found.get(key);
      if (group) group.set(record.id, record);
      else this.found.set(key, new Map([[record.id, record]]));
    }
  }

  private remove(key: string, { id }: T): void {
    const others = this.found.get(key);
    others?.delete(id);
    if (others?.size === 0) this.found.delete(key);
  }

  private keysOf(record: T | undefined): readonly string[] {
    const keys = record && this.keyOf(record);
    if (typeof keys === "string") return keys ? [keys] : [];
    return keys ?? [];
  }
}
