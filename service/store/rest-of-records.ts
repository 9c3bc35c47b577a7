import type Database from "better-sqlite3";
import { readBody } from "./record-rows";
import type { StoredRecord } from "./store";

/** Records without their one long text. It is read from the database each time that somebody asks for it. */
export interface RestOfRecords<T> {
  /** Answers records of one kind after a position, so many. */
  readonly query: string;
  read(body: string): T;
  /** Answers a record as it is held in memory, once all of it is stored. */
  leaveOut(record: T): T;
  /** What a record says stays true for those who hold it, also once another takes its place. */
  keep(record: T): void;
}

/** The long text of a record, or of one of its parts: "text", "draft.text". */
export type LongField<T> = (keyof T & string) | `${keyof T & string}.${string}`;

/** Shorter texts stay with their records: most are, and lists ask for each. */
const LONG = 1000;

/** The record, or the part of it in which the text stands. */
type Holder = Readonly<Record<string, unknown>>;

export function restOfRecords<T extends StoredRecord>(
  database: Database.Database,
  collection: string,
  field: LongField<T>,
): RestOfRecords<T> {
  const [name = "", part] = field.split(".").reverse();
  const index = `"${collection} without long ${field}"`;
  const text = `body -> '$.${field}'`;
  const rest = `CASE WHEN length(${text}) > ${LONG} THEN json_remove(body, '$.${field}') ELSE body END`;
  // Has all that is asked for: the records themselves lie far apart, with their texts between them.
  database.exec(
    `CREATE INDEX IF NOT EXISTS ${index} ON records (collection, position, ${rest}) WHERE collection = '${collection}';
     -- Earlier short texts were left out, too.
     DROP INDEX IF EXISTS "${collection} without ${field}"`,
  );
  const readField = database
    .prepare<[unknown], string | null>(
      `SELECT ${text} FROM records WHERE collection = '${collection}' AND id = ?`,
    )
    .pluck();
  const kept = new WeakMap<Holder, unknown>();
  const idsOfParts = new WeakMap<Holder, string>();
  const read = (holder: Holder): unknown => {
    if (kept.has(holder)) return kept.get(holder);
    const found = readField.get(idsOfParts.get(holder) ?? holder.id);
    return found ? JSON.parse(found) : undefined;
  };
  const property: PropertyDescriptor & ThisType<Holder> = {
    enumerable: true,
    get() {
      return read(this);
    },
  };
  const holderIn = (record: T) => (part ? record[part as keyof T] : record) as Holder;
  const leaveOut = (record: T): T => {
    const { [name]: value, ...others } = holderIn(record);
    if (value === null || (typeof value === "string" && value.length <= LONG)) return record;
    const holder: Holder = Object.freeze(Object.defineProperty(others, name, property));
    if (!part) return holder as unknown as T;
    idsOfParts.set(holder, record.id);
    return Object.freeze({ ...record, [part]: holder });
  };
  return {
    query: `SELECT position, ${rest} AS body FROM records INDEXED BY ${index}
      WHERE collection = '${collection}' AND collection = ? AND position > ? ORDER BY position LIMIT ?`,
    read: (body) => leaveOut(readBody(body)),
    leaveOut,
    keep(record) {
      const holder = holderIn(record);
      const isRead = Object.getOwnPropertyDescriptor(holder, name)?.get === undefined;
      if (!isRead) kept.set(holder, read(holder));
    },
  };
}
