import type Database from "better-sqlite3";
import { type Announce, type AtFailure, ChangeListeners } from "./change-listeners";
import { type NamesInTime, namesInTime, type Period, type TimeFields } from "./names-in-time";
import { type RecordRows, readBody, recordRows } from "./record-rows";
import type { Change, Collection, Store, StoredRecord } from "./store";

/** Records of which every day brings more than memory should hold. They are read when somebody asks for them. */
export interface GrowingCollection<T extends StoredRecord> extends Omit<Collection<T>, "listBy" | "prepare"> {
  /** All there are, read anew each time: for what happens rarely. */
  list(): readonly T[];
  ids(): string[];
  /** The newest that somebody wants, at most so many, oldest first. Older ones aren't read. */
  listNewest(most: number, isWanted: (record: T) => boolean): readonly T[];
  /** Those that hold the value in one of the fields named with the collection, in the order in which they were first put. */
  listBy(field: string, value: string | boolean): readonly T[];
  /** The first of them, at most so many. Others aren't read. */
  listFirst(most: number, field: string, value: string): readonly T[];
  /** Those that begin before a period's end, end after its beginning and name somebody, by their end. */
  listWithin(period: Period, name: string): readonly T[];
}

export interface Fields {
  /** By which the records are looked for, those within others by their path. */
  readonly by: readonly string[];
  readonly times?: TimeFields;
}

/**
 * Names a kind of record and its fields:
 * `export const letters = growingCollection<Letter>("letters", { by: ["reader_id", "from.id"] })`, then
 * `letters(store).listBy("from.id", person.id)`.
 */
export function growingCollection<T extends StoredRecord>(
  name: string,
  fields: Fields,
): (store: Store) => GrowingCollection<T> {
  return (store) => store.growing<T>(name, fields);
}

/** What was asked for last stays in memory, up to so many letters. */
const KEPT_LETTERS = 10_000_000;
/** Each record takes as much as so many letters, whatever it says. */
const LETTERS_A_RECORD = 2000;

interface KeptList<T> {
  readonly records: readonly T[];
  readonly letters: number;
}

const ID = "id";

export class SqliteGrowingCollection<T extends StoredRecord> implements GrowingCollection<T> {
  private readonly rows: RecordRows<T>;
  private readonly readAll: Database.Statement<[], { body: string }>;
  private readonly readBackwards: Database.Statement<[], { body: string }>;
  private readonly readIds: Database.Statement<[], { id: string }>;
  private readonly names: NamesInTime | undefined;
  private readonly readBy: ReadonlyMap<string, Database.Statement<[string | number], { body: string }>>;
  /** By field and value. Those used last stand at the end. */
  private readonly kept = new Map<string, KeptList<T>>();
  private keptLetters = 0;
  private readonly changes: ChangeListeners<Change<T>>;
  private readonly atFailure: AtFailure;

  constructor(
    database: Database.Database,
    name: string,
    { by, times }: Fields,
    announce: Announce,
    atFailure: AtFailure,
  ) {
    this.atFailure = atFailure;
    this.changes = new ChangeListeners(name, announce);
    this.rows = recordRows(database, name);
    // Written out, not bound: the database uses an index only for the very terms that it was made with.
    const kind = `collection = '${name}'`;
    const fieldOf = (path: string) => `json_extract(body, '$.${path}')`;
    const statement = (condition: string) =>
      database.prepare<[string | number], { body: string }>(
        `SELECT body FROM records WHERE ${kind} AND ${condition} = ? ORDER BY position`,
      );
    this.readAll = database.prepare(`SELECT body FROM records WHERE ${kind} ORDER BY position`);
    this.readBackwards = database.prepare(`SELECT body FROM records WHERE ${kind} ORDER BY position DESC`);
    this.readIds = database.prepare(`SELECT id FROM records WHERE ${kind} ORDER BY position`);
    this.readBy = new Map([
      [ID, statement(ID)],
      ...by.map((field) => {
        database.exec(
          `CREATE INDEX IF NOT EXISTS "${name} by ${field}" ON records (${fieldOf(field)}) WHERE ${kind}`,
        );
        return [field, statement(fieldOf(field))] as const;
      }),
    ]);
    this.names = times && namesInTime(database, name, times);
  }

  get(id: string): T | undefined {
    return this.listBy(ID, id)[0];
  }

  list(): readonly T[] {
    return this.readAll.all().map(({ body }) => readBody<T>(body));
  }

  ids(): string[] {
    return this.readIds.all().map(({ id }) => id);
  }

  listNewest(most: number, isWanted: (record: T) => boolean): readonly T[] {
    const found: T[] = [];
    for (const { body } of this.readBackwards.iterate()) {
      const record = readBody<T>(body);
      if (isWanted(record)) found.push(record);
      if (found.length >= most) break;
    }
    return found.reverse();
  }

  listBy(field: string, value: string | boolean): readonly T[] {
    const key = keyOf(field, value);
    const known = this.kept.get(key);
    const list = known ?? this.read(field, value);
    this.letGo(key);
    this.keep(key, list);
    if (!known) this.letGoOfOldest(key);
    return list.records;
  }

  listFirst(most: number, field: string, value: string): readonly T[] {
    const found: T[] = [];
    for (const { body } of this.statementFor(field).iterate(value)) {
      found.push(readBody<T>(body));
      if (found.length === most) break;
    }
    return found;
  }

  listWithin(period: Period, name: string): readonly T[] {
    if (!this.names) throw new Error("Of these records nobody knows when they are");
    return this.names.find(period, name).flatMap((id) => this.get(id) ?? []);
  }

  put(record: T): T {
    const previous = this.get(record.id);
    const { record: stored, letters } = this.rows.put(record);
    this.changed(previous, stored, letters);
    this.changes.tell({ kind: "put", record: stored, previous });
    return stored;
  }

  patch(id: string, changes: Partial<T>): T | undefined {
    const record = this.get(id);
    return record && this.put({ ...record, ...changes, id });
  }

  remove(id: string): void {
    const previous = this.get(id);
    if (!previous) return;
    this.rows.remove(id);
    this.changed(previous, undefined);
    this.changes.tell({ kind: "remove", previous });
  }

  onChange(listener: (change: Change<T>) => void): () => void {
    return this.changes.add(listener);
  }

  forget(): void {
    this.kept.clear();
    this.keptLetters = 0;
  }

  private read(field: string, value: string | boolean): KeptList<T> {
    // The database knows true and false as numbers.
    const rows = this.statementFor(field).all(typeof value === "boolean" ? Number(value) : value);
    return {
      records: Object.freeze(rows.map(({ body }) => readBody<T>(body))),
      letters: rows.reduce((sum, { body }) => sum + body.length, 0),
    };
  }

  private statementFor(field: string) {
    const statement = this.readBy.get(field);
    if (!statement) throw new Error(`Nothing is looked for by ${field}`);
    return statement;
  }

  /**
   * Every list in which the record stood is read again when somebody asks for it. A new one only joins its lists: a
   * thousand others needn't be read for it.
   */
  private changed(previous: T | undefined, record: T | undefined, letters = 0): void {
    const keys = [...this.readBy.keys()].flatMap((field) =>
      [previous, record].map((each) => each && keyOf(field, valueAt(each, field))),
    );
    const letGo = () => {
      for (const key of keys) if (key) this.letGo(key);
    };
    this.atFailure(letGo);
    if (previous || !record) {
      letGo();
      return;
    }
    for (const key of keys) {
      const list = key && this.kept.get(key);
      if (!key || !list) continue;
      this.letGo(key);
      const records = Object.freeze([...list.records, record]);
      this.keep(key, { records, letters: list.letters + letters });
    }
  }

  private keep(key: string, list: KeptList<T>): void {
    this.kept.set(key, list);
    this.keptLetters += lettersOf(list);
  }

  private letGo(key: string): void {
    const list = this.kept.get(key);
    if (!list) return;
    this.kept.delete(key);
    this.keptLetters -= lettersOf(list);
  }

  private letGoOfOldest(newest: string): void {
    for (const key of this.kept.keys()) {
      if (this.keptLetters <= KEPT_LETTERS || key === newest) return;
      this.letGo(key);
    }
  }
}

/** Nothing found takes its place too. */
function lettersOf({ records, letters }: KeptList<unknown>): number {
  return letters + (records.length + 1) * LETTERS_A_RECORD;
}

function keyOf(field: string, value: unknown): string {
  return `${field}=${value}`;
}

function valueAt(record: StoredRecord, path: string): unknown {
  return path
    .split(".")
    .reduce<unknown>(
      (value, field) => (value as Record<string, unknown> | null | undefined)?.[field],
      record,
    );
}
