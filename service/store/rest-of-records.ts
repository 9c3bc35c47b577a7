import type Database from "better-sqlite3";
import { deepFreeze } from "./record-rows";
import type { StoredRecord } from "./store";

/** Records without their one long field. It is read from the database each time that somebody asks for it. */
export interface RestOfRecords<T> {
  /** Answers records of one kind after a position, so many. */
  readonly query: string;
  read(body: string): T;
  /** What a record says stays true for those who hold it, also once another takes its place. */
  keep(record: T): void;
}

export function restOfRecords<T extends StoredRecord>(
  database: Database.Database,
  collection: string,
  field: string,
): RestOfRecords<T> {
  const index = `"${collection} without ${field}"`;
  const rest = `json_remove(body, '$.${field}')`;
  // Has all that is asked for: the records themselves lie far apart, with their texts between them.
  database.exec(
    `CREATE INDEX IF NOT EXISTS ${index} ON records (collection, position, ${rest}) WHERE collection = '${collection}'`,
  );
  const readField = database
    .prepare<[string], string | null>(
      `SELECT body -> '$.${field}' FROM records WHERE collection = '${collection}' AND id = ?`,
    )
    .pluck();
  const kept = new WeakMap<T, unknown>();
  const read = (record: T): unknown => {
    if (kept.has(record)) return kept.get(record);
    const text = readField.get(record.id);
    return text ? JSON.parse(text) : undefined;
  };
  const property: PropertyDescriptor & ThisType<T> = {
    enumerable: true,
    get() {
      return read(this);
    },
  };
  return {
    query: `SELECT position, ${rest} AS body FROM records INDEXED BY ${index}
      WHERE collection = '${collection}' AND collection = ? AND position > ? ORDER BY position LIMIT ?`,
    read(body) {
      const record = JSON.parse(body) as T;
      for (const part of Object.values(record)) deepFreeze(part);
      return Object.freeze(Object.defineProperty(record, field, property));
    },
    keep(record) {
      const isRead = Object.getOwnPropertyDescriptor(record, field)?.get === undefined;
      if (!isRead) kept.set(record, read(record));
    },
  };
}
