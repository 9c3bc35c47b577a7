import type Database from "better-sqlite3";

/** Of ISO times in the same zone, as those of the records. */
export interface Period {
  readonly from: string;
  readonly to: string;
}

export interface TimeFields {
  /** With a record's first moment. */
  readonly start: string;
  /** With its last one. */
  readonly end: string;
  /** With those whom it names, however deep within the record. */
  readonly names: readonly string[];
}

/** Finds the records of one kind that name somebody in a period, however many others there are then and name others. */
export interface NamesInTime {
  /** Ids, by when the records end. */
  find(period: Period, name: string): string[];
}

export function namesInTime(
  database: Database.Database,
  collection: string,
  { start, end, names }: TimeFields,
): NamesInTime {
  const table = `"${collection} by name and time"`;
  const isKept = database.prepare("SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ?");
  if (!isKept.get(`${collection} by name and time`)) {
    const keys = names.map((name) => `'${name}'`).join(", ");
    const entriesOf = (row: string, from = "") => `
      SELECT DISTINCT part.value, json_extract(${row}.body, '$.${end}'), ${row}.id, json_extract(${row}.body, '$.${start}')
      FROM ${from} json_tree(${row}.body) AS part WHERE part.key IN (${keys}) AND part.type = 'text'`;
    const add = `INSERT INTO ${table} ${entriesOf("new")};`;
    const remove = `DELETE FROM ${table} WHERE (name, ends, id, starts) IN (${entriesOf("old")});`;
    const follow = (event: string, row: string, work: string) => `
      CREATE TRIGGER "${collection} by name and time after ${event}" AFTER ${event} ON records
      WHEN ${row}.collection = '${collection}' BEGIN ${work} END;`;
    database.transaction(() => {
      database.exec(`
        DROP INDEX IF EXISTS "${collection} by period";
        CREATE TABLE ${table} (
          name TEXT NOT NULL, ends TEXT NOT NULL, id TEXT NOT NULL, starts TEXT NOT NULL, PRIMARY KEY (name, ends, id)
        ) WITHOUT ROWID;
        ${follow("INSERT", "new", add)}
        ${follow("UPDATE", "new", remove + add)}
        ${follow("DELETE", "old", remove)}
        INSERT INTO ${table} ${entriesOf("stored", "records AS stored,")} AND stored.collection = '${collection}';`);
    })();
  }
  const find = database
    .prepare<[string, string, string], string>(
      `SELECT id FROM ${table} WHERE name = ? AND ends > ? AND starts < ? ORDER BY ends`,
    )
    .pluck();
  return { find: ({ from, to }, name) => find.all(name, from, to) };
}
