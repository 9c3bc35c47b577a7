import { createHash } from "node:crypto";
import type Database from "better-sqlite3";

/** Finds texts by how their words begin. The texts themselves can't be read from it. */
export interface WordIndex {
  /** Asks for a text's words, without case and accents, unless it knows that very text. */
  put(id: string, text: string, wordsOf: (text: string) => Iterable<string>): void;
  remove(id: string): void;
  ids(): string[];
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
`;

export function createWordIndex(database: Database.Database): WordIndex {
  database.exec(SCHEMA);
  const known = database.prepare<[string], { position: number; digest: Buffer }>(
    "SELECT position, digest FROM indexed_texts WHERE id = ?",
  );
  const all = database.prepare<[], { id: string }>("SELECT id FROM indexed_texts");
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
      const before = known.get(id);
      if (!before) return;
      removeWords.run(before.position);
      removeText.run(before.position);
    }),
    ids: () => all.all().map(({ id }) => id),
    find(beginnings) {
      // Within quotes no word is an instruction.
      const terms = Array.from(beginnings, (beginning) => `"${beginning}" *`);
      return new Set(terms.length > 0 ? find.all(terms.join(" ")) : []);
    },
  };
}
