/*
 * Holds records by id in a Map and hands them out as one frozen array, built when `list` is first
 * asked and dropped by `put` or `remove`. Arrays handed out earlier stay as they were.
 */
import type { StoredRecord } from "./store";

/** Records in memory, in the order in which they were first put. */
export class RecordList<T extends StoredRecord> {
  private readonly byId: Map<string, T>;
  private listed: readonly T[] | undefined;

  constructor(records: Iterable<T>) {
    this.byId = new Map();
    for (const record of records) this.byId.set(record.id, record);
  }

  get size(): number {
    return this.byId.size;
  }

  get(id: string): T | undefined {
    return this.byId.get(id);
  }

  list(): readonly T[] {
    this.listed ??= Object.freeze([...this.byId.values()]);
    return this.listed;
  }

  put(record: T): void {
    // Setting a known id again keeps its place.
    this.byId.set(record.id, record);
    this.listed = undefined;
  }

  remove(id: string): void {
    this.byId.delete(id);
    this.listed = undefined;
  }
}
