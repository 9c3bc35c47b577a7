import { chmodSync, closeSync, existsSync, mkdirSync, openSync, rmSync } from "node:fs";
import { join } from "node:path";
import Database from "better-sqlite3";
import { doInSteps, takeInSteps } from "../long-work/in-steps";
import { type Announce, type AtFailure, ChangeListeners } from "./change-listeners";
import { type Fields, type GrowingCollection, SqliteGrowingCollection } from "./growing-collection";
import { type RecordGroups, SqliteRecordGroups } from "./record-groups";
import { type KeyOf, RecordIndex } from "./record-index";
import { RecordList } from "./record-list";
import { type RecordRows, readBody, recordRows } from "./record-rows";
import { type LongField, type RestOfRecords, restOfRecords } from "./rest-of-records";
import { createWordIndex, type WordIndex } from "./word-index";

export interface StoredRecord {
  readonly id: string;
}

export type Change<T> =
  | { readonly kind: "put"; readonly record: T; readonly previous: T | undefined }
  | { readonly kind: "remove"; readonly previous: T };

/** All records of one kind, in the order in which they were first put. Records are frozen: put a changed copy. */
export interface Collection<T extends StoredRecord> {
  get(id: string): T | undefined;
  list(): readonly T[];
  /** Has them all read soon, a few at a time: whoever asks for the list then needn't wait for it. */
  prepare(): void;
  /** The records for which `keyOf` answers that key. A `lookup` asks for them. */
  listBy(keyOf: KeyOf<T>, key: string): readonly T[];
  put(record: T): T;
  /** Puts a copy with the given fields changed; undefined when there is no such record. */
  patch(id: string, changes: Partial<T>): T | undefined;
  remove(id: string): void;
  /** Hears of every change once it is stored. Answers the function that ends it. */
  onChange(listener: (change: Change<T>) => void): () => void;
}

export interface Store {
  /** A long text in `longField` stays in the database until somebody reads it. */
  collection<T extends StoredRecord>(name: string, longField?: LongField<T>): Collection<T>;
  /** `field` tells the group of a record. */
  groups<T extends StoredRecord>(name: string, field: keyof T & string): RecordGroups<T>;
  growing<T extends StoredRecord>(name: string, fields: Fields): GrowingCollection<T>;
  /** Bytes that belong to a record and grow with every edit; never held in memory. */
  readonly journals: Journals;
  readonly words: WordIndex;
  /** Removes records of every kind, and tells nobody. It reads all there are. */
  erase(isUnwanted: (record: StoredRecord) => boolean): void;
  /** Everything put or removed inside is stored together or not at all. */
  transaction<T>(work: () => T): T;
  close(): void;
}

/** Bytes kept in pieces: adding one costs no more than its own size, however much is there already. */
export interface Journals {
  /** All pieces, oldest first. */
  read(key: string): Uint8Array[];
  add(key: string, piece: Uint8Array): void;
  /** Puts one piece in the place of all others. */
  replace(key: string, piece: Uint8Array): void;
  /** The same for a long piece, while others are answered. `isWanted` is asked when all of it is written. */
  replaceInSteps(key: string, piece: Uint8Array, isWanted: () => boolean): Promise<void>;
  /** Removes every journal whose key begins like this. */
  remove(prefix: string): void;
  /** The journals of more than one piece. */
  grown(): string[];
}

/**
 * Names a kind of record and its type once; the result finds the collection in a store:
 * `export const folders = collection<FolderRecord>("folders")`, then `folders(store).get(id)`. A text that may be long is
 * named, too: `collection<Book>("books", "text")`, or `"draft.text"` when it stands in a part of the record.
 */
export function collection<T extends StoredRecord>(
  name: string,
  longField?: LongField<T>,
): (store: Store) => Collection<T> {
  return (store) => store.collection<T>(name, longField);
}

const SCHEMA = `
  CREATE TABLE IF NOT EXISTS records (
    position INTEGER PRIMARY KEY,
    collection TEXT NOT NULL,
    id TEXT NOT NULL,
    body TEXT NOT NULL,
    UNIQUE (collection, id)
  );
  -- Has the positions in their order, so that a collection is read without sorting it.
  CREATE INDEX IF NOT EXISTS record_order ON records (collection);
  CREATE TABLE IF NOT EXISTS journals (position INTEGER PRIMARY KEY, key TEXT NOT NULL, piece BLOB NOT NULL);
  CREATE INDEX IF NOT EXISTS journal_keys ON journals (key);
  -- All pieces but the first. Each letter is one: without an index beside the table it changes one page instead of two.
  CREATE TABLE IF NOT EXISTS journal_edits (
    key TEXT NOT NULL,
    position INTEGER NOT NULL,
    piece BLOB NOT NULL,
    PRIMARY KEY (key, position)
  ) WITHOUT ROWID;
  -- A long piece is written part by part. In its journal stands the number of the whole, once all are there.
  CREATE TABLE IF NOT EXISTS journal_parts (position INTEGER PRIMARY KEY, whole INTEGER NOT NULL, part BLOB NOT NULL);
  CREATE INDEX IF NOT EXISTS journal_wholes ON journal_parts (whole);
  CREATE INDEX IF NOT EXISTS journals_in_parts ON journals (piece) WHERE typeof(piece) = 'integer';
  CREATE TRIGGER IF NOT EXISTS remove_journal_parts AFTER DELETE ON journals WHEN typeof(old.piece) = 'integer' BEGIN
    DELETE FROM journal_parts WHERE whole = old.piece;
  END;
  DELETE FROM journal_parts
    WHERE whole NOT IN (SELECT piece FROM journals WHERE typeof(piece) = 'integer');
`;

const FILE = "korvel.sqlite";

interface Row {
  readonly position: number;
  readonly body: string;
}

/** Most lists are no longer, and read whole for the first record that is asked for. */
const SHORT_LIST = 100;
/**
 * A longer one is prepared so many records at a time, and for so long before others have their turn. Whoever comes first
 * after a start has to wait for several such steps.
 */
const FEW = 20;
const STEP_MS = 2;
/** As a database limits its answers by nothing. */
const ALL = -1;

/** Other accounts of the machine read neither texts nor files, nor the key that signs addresses. */
export const OWNER_ONLY = { folder: 0o700, file: 0o600 } as const;

interface RunningTransaction {
  readonly told: (() => void)[];
  readonly undone: (() => void)[];
}

export function openStore(folder: string, options: { fresh?: boolean } = {}): Store {
  mkdirSync(folder, { recursive: true, mode: OWNER_ONLY.folder });
  const path = join(folder, FILE);
  const paths = ["", "-wal", "-shm"].map((ending) => path + ending);
  if (options.fresh) for (const each of paths) rmSync(each, { force: true });
  // The folder itself may be one that others need. What is made beside the database gets its rights.
  closeSync(openSync(path, "a", OWNER_ONLY.file));
  for (const each of paths) if (existsSync(each)) chmodSync(each, OWNER_ONLY.file);
  const database = new Database(path);
  database.pragma("journal_mode = WAL");
  database.pragma("synchronous = NORMAL");
  database.exec(SCHEMA);

  const opened = new Map<string, SqliteCollection<StoredRecord>>();
  const openedGrowing = new Map<string, SqliteGrowingCollection<StoredRecord>>();
  const openedGroups = new Map<string, SqliteRecordGroups<StoredRecord>>();
  // What listeners are to hear waits until the outermost transaction is stored.
  let running: RunningTransaction | undefined;
  const announce: Announce = (tell) => {
    if (running) running.told.push(tell);
    else tell();
  };
  const atFailure: AtFailure = (undo) => void running?.undone.push(undo);

  return {
    collection<T extends StoredRecord>(name: string, longField?: LongField<T>) {
      let found = opened.get(name);
      if (!found) {
        const rest = longField && restOfRecords<StoredRecord>(database, name, longField as "id");
        found = new SqliteCollection<StoredRecord>(database, name, rest, announce, atFailure);
        opened.set(name, found);
      }
      return found as unknown as Collection<T>;
    },
    groups<T extends StoredRecord>(name: string, field: keyof T & string) {
      let found = openedGroups.get(name);
      if (!found) {
        found = new SqliteRecordGroups<StoredRecord>(database, name, field as "id", announce, atFailure);
        openedGroups.set(name, found);
      }
      return found as unknown as RecordGroups<T>;
    },
    growing<T extends StoredRecord>(name: string, fields: Fields) {
      let found = openedGrowing.get(name);
      if (!found) {
        found = new SqliteGrowingCollection<StoredRecord>(database, name, fields, announce, atFailure);
        openedGrowing.set(name, found);
      }
      return found as unknown as GrowingCollection<T>;
    },
    journals: createJournals(database),
    words: createWordIndex(database),
    erase(isUnwanted) {
      const rows = database.prepare<[], { position: number; body: string }>(
        "SELECT position, body FROM records",
      );
      const found: number[] = [];
      for (const { position, body } of rows.iterate()) {
        if (isUnwanted(JSON.parse(body) as StoredRecord)) found.push(position);
      }
      const forget = () => {
        for (const each of opened.values()) each.forget(isUnwanted);
        for (const each of [...openedGroups.values(), ...openedGrowing.values()]) each.forget();
      };
      forget();
      const remove = database.prepare("DELETE FROM records WHERE position = ?");
      database.transaction(() => {
        for (const position of found) remove.run(position);
      })();
      atFailure(forget);
    },
    transaction(work) {
      if (running) return work();
      const { told, undone }: RunningTransaction = { told: [], undone: [] };
      running = { told, undone };
      let result: ReturnType<typeof work>;
      try {
        result = database.transaction(work)();
      } catch (error) {
        // Requests are refused all the time: reading everything anew would hold up everybody.
        for (const undo of undone.reverse()) undo();
        throw error;
      } finally {
        running = undefined;
      }
      for (const tell of told) tell();
      return result;
    },
    close: () => database.close(),
  };
}

class SqliteCollection<T extends StoredRecord> implements Collection<T> {
  private readonly name: string;
  private readonly rest: RestOfRecords<T> | undefined;
  private readonly changes: ChangeListeners<Change<T>>;
  private readonly atFailure: AtFailure;
  private readonly rows: RecordRows<T>;
  private readonly readOne: Database.Statement<[string, string], { body: string }>;
  private readonly readNext: Database.Statement<[string, number, number], Row>;
  /** Read one by one, until somebody asks for the list. */
  private readonly known = new Map<string, T>();
  private listed = new RecordList<T>([]);
  /** Of the last record that is listed; nothing once all are. */
  private position: number | undefined = 0;
  private readonly indexes = new Map<KeyOf<T>, RecordIndex<T>>();

  constructor(
    database: Database.Database,
    name: string,
    rest: RestOfRecords<T> | undefined,
    announce: Announce,
    atFailure: AtFailure,
  ) {
    this.name = name;
    this.rest = rest;
    this.atFailure = atFailure;
    this.changes = new ChangeListeners(name, announce);
    this.rows = recordRows(database, name);
    this.readOne = database.prepare("SELECT body FROM records WHERE collection = ? AND id = ?");
    this.readNext = database.prepare(
      rest?.query ??
        "SELECT position, body FROM records WHERE collection = ? AND position > ? ORDER BY position LIMIT ?",
    );
  }

  get(id: string): T | undefined {
    if (this.position === 0) this.listNext(SHORT_LIST);
    const listed = this.listed.get(id);
    if (listed || this.position === undefined) return listed;
    const known = this.known.get(id);
    const row = known ? undefined : this.readOne.get(this.name, id);
    if (!row) return known;
    const record = this.read(row.body);
    this.known.set(id, record);
    return record;
  }

  list(): readonly T[] {
    if (this.position !== undefined) this.listNext(ALL);
    return this.listed.list();
  }

  prepare(): void {
    doInSteps(() => {
      const begun = performance.now();
      while (this.position !== undefined && performance.now() - begun < STEP_MS) this.listNext(FEW);
      return this.position !== undefined;
    });
  }

  listBy(keyOf: KeyOf<T>, key: string): readonly T[] {
    let index = this.indexes.get(keyOf);
    if (!index) {
      index = new RecordIndex(keyOf, this.list());
      this.indexes.set(keyOf, index);
    }
    return index.list(key);
  }

  put(record: T): T {
    const previous = this.get(record.id);
    if (previous) this.rest?.keep(previous);
    const { record: written } = this.rows.put(record);
    const stored = this.rest?.leaveOut(written) ?? written;
    this.keep(record.id, stored);
    this.changeIndexes(previous, stored);
    this.atFailure(() => {
      this.indexes.clear();
      this.keep(record.id, previous);
    });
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
    this.rest?.keep(previous);
    this.rows.remove(id);
    this.keep(id, undefined);
    this.changeIndexes(previous, undefined);
    // Its place among the others is known to the database only.
    this.atFailure(() => this.listAgain());
    this.changes.tell({ kind: "remove", previous });
  }

  onChange(listener: (change: Change<T>) => void): () => void {
    return this.changes.add(listener);
  }

  forget(isUnwanted: (record: T) => boolean): void {
    this.listAgain();
    for (const record of this.known.values()) {
      if (!isUnwanted(record)) continue;
      this.rest?.keep(record);
      this.known.delete(record.id);
    }
  }

  /** Only their order is read anew: whoever holds a record goes on holding the one that is stored. */
  private listAgain(): void {
    for (const record of this.listed.list()) this.known.set(record.id, record);
    this.listed = new RecordList<T>([]);
    this.position = 0;
    this.indexes.clear();
  }

  private changeIndexes(previous: T | undefined, record: T | undefined) {
    for (const index of this.indexes.values()) index.change(previous, record);
  }

  private keep(id: string, record: T | undefined): void {
    const isWhole = this.position === undefined;
    const isListed = isWhole || this.listed.get(id) !== undefined;
    if (record) {
      if (isListed) this.listed.put(record);
      else this.known.set(id, record);
    } else if (isWhole) this.listed.remove(id);
    else {
      // The next record may get its position, and would be passed over.
      if (isListed) this.listAgain();
      this.known.delete(id);
    }
  }

  private read(body: string): T {
    return this.rest?.read(body) ?? readBody(body);
  }

  private listNext(count: number): void {
    const rows = this.readNext.all(this.name, this.position ?? 0, count);
    // Whoever holds a record that was read before holds the listed one.
    for (const { body } of rows) {
      const record = this.read(body);
      this.listed.put(this.known.get(record.id) ?? record);
    }
    this.position = count === ALL || rows.length < count ? undefined : rows.at(-1)?.position;
    if (this.position === undefined) this.known.clear();
  }
}

/** As much as is written in a millisecond or two. */
const PART_BYTES = 100_000;

function createJournals(database: Database.Database): Journals {
  const read = database.prepare<[string], { piece: Buffer | number }>(
    "SELECT piece FROM journals WHERE key = ? ORDER BY position",
  );
  const readEdits = database.prepare<[string], { piece: Buffer }>(
    "SELECT piece FROM journal_edits WHERE key = ? ORDER BY position",
  );
  const readParts = database.prepare<[number], { part: Buffer }>(
    "SELECT part FROM journal_parts WHERE whole = ? ORDER BY position",
  );
  const isBegun = database.prepare("SELECT 1 FROM journals WHERE key = ?");
  const begin = database.prepare("INSERT INTO journals (key, piece) VALUES (?, ?)");
  const addEdit = database.prepare(
    `INSERT INTO journal_edits (key, position, piece)
     SELECT @key, coalesce(max(position), 0) + 1, @piece FROM journal_edits WHERE key = @key`,
  );
  const addPart = database.prepare("INSERT INTO journal_parts (whole, part) VALUES (?, ?)");
  const removeParts = database.prepare("DELETE FROM journal_parts WHERE whole = ?");
  const clear = database.prepare("DELETE FROM journals WHERE key = ?");
  const clearEdits = database.prepare("DELETE FROM journal_edits WHERE key = ?");
  const removals = ["journals", "journal_edits"].map((table) =>
    // As a range, which is found without looking through the journals of all others.
    database.prepare(`DELETE FROM ${table} WHERE key >= @prefix AND key < @prefix || char(0x10ffff)`),
  );
  // Earlier all pieces lay in one table.
  const grown = database.prepare<[], { key: string }>(
    "SELECT key FROM journal_edits UNION SELECT key FROM journals GROUP BY key HAVING count(*) > 1",
  );
  const lastWhole = database.prepare<[], { whole: number | null }>(
    "SELECT max(whole) AS whole FROM journal_parts",
  );
  let wholes = lastWhole.get()?.whole ?? 0;
  const replace = database.transaction((key: string, piece: Uint8Array | bigint) => {
    clear.run(key);
    clearEdits.run(key);
    begin.run(key, piece);
  });
  return {
    read: (key) =>
      [...read.all(key), ...readEdits.all(key)].map(({ piece }) =>
        typeof piece === "number" ? Buffer.concat(readParts.all(piece).map(({ part }) => part)) : piece,
      ),
    add(key, piece) {
      if (isBegun.get(key)) addEdit.run({ key, piece });
      else begin.run(key, piece);
    },
    replace,
    async replaceInSteps(key, piece, isWanted) {
      const whole = ++wholes;
      const starts = Array.from(
        { length: Math.ceil(piece.length / PART_BYTES) },
        (_, part) => part * PART_BYTES,
      );
      try {
        await takeInSteps(starts, (start) => {
          if (database.open) addPart.run(whole, piece.subarray(start, start + PART_BYTES));
        });
      } catch (error) {
        // On a full disk above all.
        removeParts.run(whole);
        throw error;
      }
      if (!database.open) return;
      if (isWanted()) replace(key, BigInt(whole));
      else removeParts.run(whole);
    },
    remove: database.transaction((prefix: string) => {
      for (const removal of removals) removal.run({ prefix });
    }),
    grown: () => grown.all().map(({ key }) => key),
  };
}
