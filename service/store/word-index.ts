import { createHash } from "node:crypto";
import type Database from "better-sqlite3";

/** Finds texts by how their words begin. The texts themselves can't be read from it. */
export interface WordIndex {
  /** Asks for a text's words, without case and accents, unless it knows that very text. */
  put(id: string, text: string, wordsOf: (text: string) => Iterable<string>): void;
  remove(id: string): void;
  /** Of one kind of record, whose ids these texts have: what was stored or removed since it was put or removed here. */
  behind(collection: string): string[];
  /** The texts in which a word begins with each of these. */
  find(beginnings: Iterable<string>): ReadonlySet<string>;
}

/**
 * Where a word stands isn't kept: no search asks for it. The shortest beginnings have lists of their own, since nearly
 * every text has a word for each. The tokenizer leaves all letters beyond ASCII as they are.
 */
const SCHEMA = `
  CREATE TABLE IF NOT EXISTS indexed_texts (
    position INTEGER PRIMARY KEY,
    id TEXT NOT NULL UNIQUE,
    digest BLOB NOT NULL
  );
  CREATE VIRTUAL TABLE IF NOT EXISTS words USING fts5(
    text, content = '', contentless_delete = 1, detail = none, prefix = '1 2', tokenize = 'ascii'
  );
  CREATE TABLE IF NOT EXISTS texts_behind (id TEXT PRIMARY KEY) WITHOUT ROWID;
`;

/** Notes changes where they are stored: neither a crash nor a change that nobody hears of is missed. */
function noteChanges(database: Database.Database, collection: string): void {
  const name = `${collection} behind`;
  const isNoted = database.prepare("SELECT 1 FROM sqlite_master WHERE type = 'trigger' AND name = ?");
  if (isNoted.get(`${name} after INSERT`)) return;
  const note = (event: string, row: string) => `
    CREATE TRIGGER "${name} after ${event}" AFTER ${event} ON records WHEN ${row}.collection = '${collection}'
    BEGIN INSERT INTO texts_behind SELECT ${row}.id WHERE ${row}.id NOT IN texts_behind; END;`;
  database.transaction(() => {
    database.exec(note("INSERT", "new") + note("UPDATE", "new") + note("DELETE", "old"));
    database.exec(`INSERT OR IGNORE INTO texts_behind SELECT id FROM indexed_texts
      UNION SELECT id FROM records WHERE collection = '${collection}'`);
  })();
}

export function createWordIndex(database: Database.Database): WordIndex {
  database.exec(SCHEMA);
  const known = database.prepare<[string], { position: number; digest: Buffer }>(
    "SELECT position, digest FROM indexed_texts WHERE id = ?",
  );
  const behind = database.prepare<[], string>("SELECT id FROM texts_behind").pluck();
  const catchUp = database.prepare("DELETE FROM texts_behind WHERE id = ?");
  const addText = database.prepare("INSERT INTO indexed_texts (id, digest) VALUES (?, ?)");
  const changeText = database.prepare("UPDATE indexed_texts SET digest = ? WHERE position = ?");
  const removeText = database.prepare("DELETE FROM indexed_texts WHERE position = ?");
  const addWords = database.prepare("INSERT INTO words (rowid, text) VALUES (?, ?)");
  const removeWords = database.prepare("DELETE FROM words WHERE rowid = ?");
  const find = database
    .prepare<[string], string>(
      "SELECT id FROM indexed_texts WHERE position IN (SELECT rowid FROM words WHERE words MATCH ?)",
    )
    .pluck();

  return {
    put: database.transaction((id: string, text: string, wordsOf: (text: string) => Iterable<string>) => {
      catchUp.run(id);
      const digest = createHash("sha1").update(text).digest();
      const before = known.get(id);
      if (before?.digest.equals(digest)) return;
      if (before) {
        removeWords.run(before.position);
        changeText.run(digest, before.position);
      }
      const position = before?.position ?? addText.run(id, digest).lastInsertRowid;
      addWords.run(position, [...new Set(wordsOf(text))].join(" "));
    }),
    remove: database.transaction((id: string) => {
      catchUp.run(id);
      const before = known.get(id);
      if (!before) return;
      removeWords.run(before.position);
      removeText.run(before.position);
    }),
    behind(collection) {
      noteChanges(database, collection);
      return behind.all();
    },
    find(beginnings) {
      // Within quotes no word is an instruction.
      const terms = Array.from(beginnings, (beginning) => `"${beginning}" *`);
      return new Set(terms.length > 0 ? find.all(terms.join(" ")) : []);
    },
  };
}
