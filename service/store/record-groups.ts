import type Database from "better-sqlite3";
import { type Announce, type AtFailure, ChangeListeners } from "./change-listeners";
import { RecordList } from "./record-list";
import { type RecordRows, readBody, recordRows } from "./record-rows";
import type { Store, StoredRecord } from "./store";

/** Records of which there are more than memory should hold. Each is read with its group, and stays in it. */
export interface RecordGroups<T extends StoredRecord> {
  /** A group's records, in the order in which they were first put. They are frozen: put a changed copy. */
  list(group: string): readonly T[];
  /** How much a group's records say, as they are stored. */
  letters(group: string): number;
  put(record: T): T;
  remove(record: T): void;
  removeGroup(group: string): void;
  /** Hears which group was changed, once that is stored. Answers the function that ends it. */
  onChange(listener: (group: string) => void): () => void;
}

/**
 * Names a kind of record and the field that tells its group:
 * `export const notes = recordGroups<Note>("notes", "book_id")`, then `notes(store).list(book.id)`.
 */
export function recordGroups<T extends StoredRecord>(
  name: string,
  field: keyof T & string,
): (store: Store) => RecordGroups<T> {
  return (store) => store.groups<T>(name, field);
}

/** The groups used last stay in memory, up to so many letters. */
const KEPT_LETTERS = 30_000_000;
/** Each record takes as much as so many letters, whatever it says. */
const LETTERS_A_RECORD = 1000;

interface KeptGroup<T extends StoredRecord> {
  readonly records: RecordList<T>;
  letters: number;
}

export class SqliteRecordGroups<T extends StoredRecord> implements RecordGroups<T> {
  private readonly field: keyof T & string;
  private readonly rows: RecordRows<T>;
  private readonly statements: {
    readonly read: Database.Statement<[string], { body: string }>;
    readonly remove: Database.Statement<[string]>;
  };
  /** The one used last stands at the end. */
  private readonly kept = new Map<string, KeptGroup<T>>();
  private readonly changes: ChangeListeners<string>;
  private readonly atFailure: AtFailure;

  constructor(
    database: Database.Database,
    name: string,
    field: keyof T & string,
    announce: Announce,
    atFailure: AtFailure,
  ) {
    this.field = field;
    this.atFailure = atFailure;
    this.changes = new ChangeListeners(name, announce);
    this.rows = recordRows(database, name);
    // Written out, not bound: the database uses an index only for the very terms that it was made with.
    const kind = `collection = '${name}'`;
    const group = `json_extract(body, '$.${field}')`;
    database.exec(`CREATE INDEX IF NOT EXISTS "${name} by ${field}" ON records (${group}) WHERE ${kind}`);
    this.statements = {
      read: database.prepare(`SELECT body FROM records WHERE ${kind} AND ${group} = ? ORDER BY position`),
      remove: database.prepare(`DELETE FROM records WHERE ${kind} AND ${group} = ?`),
    };
  }

  list(group: string): readonly T[] {
    return this.keep(group).records.list();
  }

  letters(group: string): number {
    return this.keep(group).letters;
  }

  put(record: T): T {
    const { record: stored, letters } = this.rows.put(record);
    const kept = this.kept.get(this.groupOf(stored));
    if (kept) {
      kept.letters += letters - lettersOf(kept.records.get(stored.id));
      kept.records.put(stored);
    }
    this.changed(this.groupOf(stored));
    return stored;
  }

  remove(record: T): void {
    this.rows.remove(record.id);
    const kept = this.kept.get(this.groupOf(record));
    if (kept) {
      kept.letters -= lettersOf(kept.records.get(record.id));
      kept.records.remove(record.id);
    }
    this.changed(this.groupOf(record));
  }

  removeGroup(group: string): void {
    this.statements.remove.run(group);
    this.kept.delete(group);
    this.changed(group);
  }

  onChange(listener: (group: string) => void): () => void {
    return this.changes.add(listener);
  }

  forget(): void {
    this.kept.clear();
  }

  private changed(group: string): void {
    this.atFailure(() => this.kept.delete(group));
    this.changes.tell(group);
  }

  private groupOf(record: T): string {
    return String(record[this.field]);
  }

  /** The group, which now is the one used last. */
  private keep(group: string): KeptGroup<T> {
    const known = this.kept.get(group);
    const found = known ?? this.read(group);
    this.kept.delete(group);
    this.kept.set(group, found);
    if (!known) this.letGoOfOldest(group);
    return found;
  }

  private read(group: string): KeptGroup<T> {
    let letters = 0;
    const records = new RecordList<T>([]);
    for (const { body } of this.statements.read.iterate(group)) {
      letters += body.length;
      records.put(readBody<T>(body));
    }
    return { records, letters };
  }

  private letGoOfOldest(newest: string) {
    let left = KEPT_LETTERS;
    for (const [group, { records, letters }] of [...this.kept].reverse()) {
      // An empty group takes its place too.
      left -= letters + (records.size + 1) * LETTERS_A_RECORD;
      if (left < 0 && group !== newest) this.kept.delete(group);
    }
  }
}

function lettersOf(record: StoredRecord | undefined): number {
  return record ? JSON.stringify(record).length : 0;
}
