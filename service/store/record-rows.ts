/*
 * Writes records as JSON into the `records` table and reads them back as frozen objects, on both
 * ways through `readBody`.
 */
import type Database from "better-sqlite3";
import type { StoredRecord } from "./store";

/** Where records of one kind lie in the database. */
export interface RecordRows<T> {
  put(record: T): WrittenRecord<T>;
  remove(id: string): void;
}

export interface WrittenRecord<T> {
  /** As it will be read again, frozen. */
  readonly record: T;
  readonly letters: number;
}

export function recordRows<T extends StoredRecord>(database: Database.Database, name: string): RecordRows<T> {
  // A known id only gets a new body: its row stays, and with it its place in the order.
  const put = database.prepare(
    `INSERT INTO records (collection, id, body) VALUES (?, ?, ?)
     ON CONFLICT (collection, id) DO UPDATE SET body = excluded.body`,
  );
  const remove = database.prepare("DELETE FROM records WHERE collection = ? AND id = ?");
  return {
    put(record) {
      const body = JSON.stringify(record);
      put.run(name, record.id, body);
      // Parsed from the body and not handed through: a field that is `undefined` is missing here
      // just as it will be when the row is read later.
      return { record: readBody(body), letters: body.length };
    },
    remove: (id) => void remove.run(name, id),
  };
}

export function readBody<T>(body: string): T {
  return deepFreeze(JSON.parse(body) as T);
}

/** What a reader holds can't change a record. */
export function deepFreeze<T>(value: T): T {
  if (typeof value === "object" && value !== null) {
    for (const part of Object.values(value)) deepFreeze(part);
    Object.freeze(value);
  }
  return value;
}
