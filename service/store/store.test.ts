/*
 * Runs the store on a real database in a folder of its own for each test. Closing it and opening
 * the same folder again shows what was stored and not merely held in memory, and work that throws
 * inside a transaction shows what is brought back. The names of the collections take the store at
 * each call, so they go on working after `store` has been replaced. Later tests do the same for
 * long fields, groups, growing collections and journals.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setImmediate as turn } from "node:timers/promises";
import Database from "better-sqlite3";
import { afterEach, beforeEach, expect, test } from "vitest";
import { growingCollection } from "./growing-collection";
import { recordGroups } from "./record-groups";
import { lookup } from "./record-index";
import { collection, openStore, type Store } from "./store";

interface Note {
  readonly id: string;
  readonly text: string;
}

const notes = collection<Note>("notes");
let folder: string;
let store: Store;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "korvel-store-"));
  store = openStore(folder);
});
afterEach(() => {
  // Ends whichever store the test opened last, and before its folder goes: some systems don't
  // remove files that are still open.
  store.close();
  rmSync(folder, { recursive: true });
});

test("records keep their place when they change, and come back after the file is opened again", () => {
  for (const id of ["a", "b", "c"]) notes(store).put({ id, text: id });
  // The first of three is changed, so a change that moved it to the end would show in the order
  // below.
  notes(store).patch("a", { text: "changed" });
  notes(store).remove("b");
  store.close();
  store = openStore(folder);
  expect(notes(store).list()).toEqual([
    { id: "a", text: "changed" },
    { id: "c", text: "c" },
  ]);
});

test("a failed transaction leaves nothing behind and tells nobody", () => {
  notes(store).put({ id: "a", text: "old" });
  const heard: string[] = [];
  // Added after the first put, which therefore isn't among what is heard.
  notes(store).onChange(({ kind }) => heard.push(kind));
  const fail = () =>
    store.transaction(() => {
      notes(store).put({ id: "a", text: "new" });
      throw new Error("no");
    });
  expect(fail).toThrow("no");
  expect(notes(store).get("a")?.text).toBe("old");
  expect(heard).toEqual([]);
  store.transaction(() => {
    notes(store).put({ id: "b", text: "b" });
    // The put has been made, but listeners wait until the whole transaction is stored.
    expect(heard).toEqual([]);
  });
  expect(heard).toEqual(["put"]);
});

test("a refused request brings back what it changed, and has nothing else read anew", () => {
  const byText = lookup(notes, ({ text }) => text);
  const others = collection<Note>("others");
  // The object itself is held, to tell below whether a refusal in one collection made another one
  // be read again.
  const kept = others(store).put({ id: "a", text: "a" });
  for (const id of ["a", "b", "c"]) notes(store).put({ id, text: "old" });
  const before = notes(store).list();
  const refuse = (work: () => void) => () =>
    store.transaction(() => {
      work();
      throw new Error("no");
    });
  // The same record changes twice: bringing back only the last step would leave "new" in place of
  // "old".
  const change = refuse(() => {
    notes(store).put({ id: "d", text: "new" });
    notes(store).patch("a", { text: "new" });
    notes(store).patch("a", { text: "newer" });
    expect(byText(store, "newer")).toHaveLength(1);
  });
  expect(change).toThrow("no");
  expect(notes(store).list()).toEqual(before);
  expect(byText(store, "old")).toEqual(before);
  // The one in the middle has to return between the others and not after them.
  expect(refuse(() => notes(store).remove("b"))).toThrow("no");
  expect(notes(store).list()).toEqual(before);
  // The very same object: reading all records of a workspace takes seconds.
  expect(others(store).get("a")).toBe(kept);
});

test("a list that is read a few records at a time misses no change of the meantime", async () => {
  // The ids are numbers as text, in the order of their being put; sorted as text, "10" would stand
  // before "2".
  const ids = Array.from({ length: 5_000 }, (_, index) => `${index}`);
  const fill = () => {
    for (const id of ids) notes(store).put({ id, text: "old ".repeat(100) });
  };
  store.transaction(fill);
  store.close();
  store = openStore(folder);
  // Begins the reading without waiting for its end. The turns below let it go on between the
  // changes.
  notes(store).prepare();
  await turn();
  // One change near the beginning, one near the end and a new record behind all: each must show,
  // whether the reading has passed its place or not.
  notes(store).patch("1", { text: "new" });
  notes(store).patch("4998", { text: "new" });
  notes(store).put({ id: "5000", text: "new" });
  const fail = () =>
    store.transaction(() => {
      // What was undone must not come into the list either, neither as a changed record nor as an
      // added one.
      notes(store).patch("2", { text: "no" });
      notes(store).put({ id: "5001", text: "no" });
      throw new Error("no");
    });
  expect(fail).toThrow("no");
  notes(store).remove("3");
  await turn();
  notes(store).remove("4999");
  const list = notes(store).list();
  // 5,000 and one more, without the two removed, are 4,999.
  expect(list.map(({ id }) => id)).toEqual([...ids, "5000"].filter((id) => id !== "3" && id !== "4999"));
  expect(list.filter(({ text }) => text === "new").map(({ id }) => id)).toEqual(["1", "4998", "5000"]);
  expect(list.some(({ text }) => text === "no")).toBe(false);
});

test("a long field that stays in the database reads as any other, for holders of earlier records too", () => {
  interface Book extends Note {
    readonly title: string;
  }
  const books = collection<Book>("books", "text");
  // Quotes, half a surrogate pair, a zero character and a line break have to survive the way
  // through JSON and SQLite. The 5,000 letters behind them are well over the 1,000 up to which a
  // text stays with its record.
  const text = `"Half a character": \ud83d, \u0000 and \n${"long ".repeat(1000)}`;
  for (const id of ["a", "b"]) books(store).put({ id, title: id, text });
  store.close();
  store = openStore(folder);
  const [first, second] = books(store).list();
  expect(first).toEqual({ id: "a", title: "a", text });
  // Were `first` missing, the empty object would take the text without an error, and the test
  // would fail as it should.
  expect(() => Object.assign(first ?? {}, { text: "no" })).toThrow(TypeError);
  // Only the title is named: the long text must come along although it isn't held with the record.
  books(store).patch("a", { title: "new" });
  expect(books(store).get("a")).toEqual({ id: "a", title: "new", text });
  const changes: (string | undefined)[][] = [];
  books(store).onChange((change) => {
    // Reads the earlier text when the row already holds another one, or is gone.
    changes.push([change.previous?.text, change.kind === "put" ? change.record.text : undefined]);
  });
  books(store).patch("b", { text: "new" });
  books(store).remove("a");
  expect(changes).toEqual([
    [text, "new"],
    [text, undefined],
  ]);
  // Held since before the patch, it still tells its own version and not that of the row.
  expect(second?.text).toBe(text);
  expect(books(store).list()).toEqual([{ id: "b", title: "b", text: "new" }]);
});

test("a long text in a part of a record follows its version, whatever else of the record changes", () => {
  interface Plan extends Note {
    readonly draft: { readonly text: string; readonly by: string };
  }
  // The path leads into a part of the record. The part has no id of its own, so its text must
  // still be found by that of the whole.
  const plans = collection<Plan>("plans", "draft.text");
  const [old, changed] = ["old ".repeat(1000), "new ".repeat(1000)] as const;
  plans(store).put({ id: "a", text: "a", draft: { text: old, by: "b" } });
  // The first round works on records as `put` left them, the second on those read after the folder
  // was opened again.
  for (const _ of ["as it was put", "as it is read again"]) {
    const held = plans(store).get("a");
    // Changes the short text beside the draft: the new version has to find the same long text as
    // the one before it.
    const next = plans(store).patch("a", { text: "b" });
    expect(next).toEqual({ id: "a", text: "b", draft: { text: old, by: "b" } });
    plans(store).patch("a", { draft: { text: changed, by: "c" } });
    // Both versions were taken before the draft changed, so both go on reading the old one.
    expect([held?.draft.text, next?.draft.text]).toEqual([old, old]);
    expect(plans(store).list()).toEqual([{ id: "a", text: "b", draft: { text: changed, by: "c" } }]);
    // Back to the beginning, so that the second round starts from the same record.
    plans(store).patch("a", { text: "a", draft: { text: old, by: "b" } });
    store.close();
    store = openStore(folder);
  }
});

test("what a refused request erased is there again, and reads as before for whoever holds a record", () => {
  const old = "old ".repeat(1000);
  const books = collection<Note>("books", "text");
  const byText = lookup(notes, ({ text }) => text);
  for (const id of ["a", "b", "c"]) {
    notes(store).put({ id, text: "old" });
    books(store).put({ id, text: old });
  }
  store.close();
  store = openStore(folder);
  // The test doesn't read its text until the last line. By then the row says something else, so
  // the store must have seen to the old text itself.
  const held = books(store).get("a");
  const refuse = (work: () => void) =>
    expect(() =>
      store.transaction(() => {
        work();
        throw new Error("no");
      }),
    ).toThrow("no");
  refuse(() => {
    store.erase(({ id }) => id === "b");
    // Within the transaction the erased record is already gone from what is found by value.
    expect(byText(store, "old").map(({ id }) => id)).toEqual(["a", "c"]);
  });
  expect(
    notes(store)
      .list()
      .map(({ id }) => id),
  ).toEqual(["a", "b", "c"]);
  expect(notes(store).get("b")?.text).toBe("old");
  // Removed and brought back, then listed: this must not disturb what is held of the others.
  refuse(() => books(store).remove("c"));
  books(store).list();
  books(store).patch("a", { text: "new" });
  expect(held?.text).toBe(old);
});

test("what a reader holds can't change a record", () => {
  // The cast takes away `readonly`, which would stop the assignment below at compile time. What is
  // tested is the freezing at run time.
  const note = notes(store).put({ id: "a", text: "a" }) as { text: string };
  expect(() => {
    note.text = "b";
  }).toThrow(TypeError);
});

test("records are found by a value that they hold, also within a transaction and after a failed one", () => {
  const byText = lookup(notes, ({ text }) => text);
  const named = (text: string) => byText(store, text).map(({ id }) => id);
  notes(store).put({ id: "a", text: "one" });
  notes(store).put({ id: "b", text: "one" });
  expect(named("one")).toEqual(["a", "b"]);
  store.transaction(() => {
    notes(store).patch("a", { text: "two" });
    notes(store).remove("b");
    // Seen before anything is committed: "a" has moved from one value to the other, and "b" is
    // found under neither.
    expect([named("one"), named("two")]).toEqual([[], ["a"]]);
  });
  const fail = () =>
    store.transaction(() => {
      notes(store).remove("a");
      throw new Error("no");
    });
  expect(fail).toThrow("no");
  // Back under the value that it had before the failed transaction, not under its first one.
  expect(named("two")).toEqual(["a"]);
});

test("records of a group are read with it, and stay as they are stored whatever fails", () => {
  const lines = recordGroups<{ id: string; page: string; text?: string }>("lines", "page");
  const on = (page: string) =>
    lines(store)
      .list(page)
      .map(({ id, text = "" }) => id + text);
  for (const id of ["a", "b", "c"]) lines(store).put({ id, page: "one" });
  lines(store).put({ id: "d", page: "two" });
  // A group that nobody has put anything into is an empty list and no error.
  expect([on("one"), on("two"), on("three")]).toEqual([["a", "b", "c"], ["d"], []]);
  lines(store).put({ id: "a", page: "one", text: "!" });
  // The id and the field of the group are enough to remove a record.
  lines(store).remove({ id: "b", page: "one" });
  expect(on("one")).toEqual(["a!", "c"]);
  const fail = () =>
    store.transaction(() => {
      lines(store).put({ id: "e", page: "one" });
      lines(store).removeGroup("two");
      // Both groups were read before, so this also shows that those in memory follow changes not
      // yet committed.
      expect([on("one"), on("two")]).toEqual([["a!", "c", "e"], []]);
      throw new Error("no");
    });
  expect(fail).toThrow("no");
  expect([on("one"), on("two")]).toEqual([["a!", "c"], ["d"]]);
  lines(store).put({ id: "a", page: "one", text: "?" });
  lines(store).put({ id: "e", page: "one" });
  lines(store).remove({ id: "c", page: "one" });
  // Counted along with each change: 34 letters for "a" with its text and 23 for "e" make 57.
  // Below, the same must come from adding up the stored rows.
  const letters = lines(store).letters("one");
  store.close();
  store = openStore(folder);
  expect(lines(store).letters("one")).toBe(letters);
  lines(store).removeGroup("one");
  expect([on("one"), on("two")]).toEqual([[], ["d"]]);
});

interface Letter extends Note {
  readonly reader: { readonly id: string };
  readonly written_at: string;
  readonly read_at: string;
}

/**
 * `names` takes the texts under every key "id", however deep: a letter is found by its own id and
 * by its reader's.
 */
const fields = {
  by: ["reader.id"],
  times: { start: "written_at", end: "read_at", names: ["id"] },
} as const;
const letters = growingCollection<Letter>("letters", fields);
/**
 * Ends two days after its start. Days up to 7 keep the dates at two digits, so that they compare
 * rightly as text.
 */
const letter = (id: string, reader: string, day: number): Letter => ({
  id,
  text: id,
  reader: { id: reader },
  written_at: `2026-01-0${day}`,
  read_at: `2026-01-0${day + 2}`,
});

test("a collection that grew too large for memory is read from where it was held whole", () => {
  // The same name as that of the growing collection, so both work on the same rows.
  const before = collection<Letter>("letters");
  for (const [index, reader] of ["ana", "ben", "ana"].entries()) {
    before(store).put(letter(`${index}`, reader, index + 1));
  }
  store.close();
  store = openStore(folder);
  const ids = (found: readonly Letter[]) => found.map(({ id }) => id);
  expect(ids(letters(store).listBy("reader.id", "ana"))).toEqual(["0", "2"]);
  // An end that merely touches the period doesn't count: letter "0" ends on the 3rd, just when the
  // period begins. Letter "2" runs from the 3rd to the 5th and is found.
  expect(ids(letters(store).listWithin({ from: "2026-01-03", to: "2026-01-05" }, "ana"))).toEqual(["2"]);

  // Read from the newest: "2" is wanted, "1" is passed over, "0" makes two. The answer then is
  // turned to oldest first.
  expect(ids(letters(store).listNewest(2, ({ id }) => id !== "1"))).toEqual(["0", "2"]);
  expect(ids(letters(store).listNewest(1, () => true))).toEqual(["2"]);

  letters(store).patch("0", { reader: { id: "ben" } });
  letters(store).remove("2");
  expect(ids(letters(store).listBy("reader.id", "ana"))).toEqual([]);
  // "0" came to this reader later than "1" but was put earlier, and that decides the order.
  expect(ids(letters(store).listBy("reader.id", "ben"))).toEqual(["0", "1"]);
  const fail = () =>
    store.transaction(() => {
      letters(store).put(letter("1", "ana", 4));
      // This list is now kept in memory with "1" in it. The failure has to let go of it, or the
      // check below would still find the letter.
      expect(ids(letters(store).listBy("reader.id", "ana"))).toEqual(["1"]);
      throw new Error("no");
    });
  expect(fail).toThrow("no");
  expect(ids(letters(store).listBy("reader.id", "ana"))).toEqual([]);
  expect(letters(store).get("1")?.reader.id).toBe("ben");
});

test("a long piece of a journal takes the place of the others when all of it is written, or not at all", async () => {
  const { journals } = store;
  const long = Buffer.from("0123456789".repeat(50_000));
  // Asks `store` anew each time, since the test opens another one on its way.
  const written = (key: string) => store.journals.read(key).map((piece) => Buffer.from(piece).toString());
  journals.add("a", Buffer.from("first"));
  journals.add("b", Buffer.from("first"));
  // Not awaited yet: the check that follows sees the journal while the 500,000 bytes are still
  // under way.
  const isWritten = journals.replaceInSteps("a", long, () => true);
  expect(written("a")).toEqual(["first"]);
  // For "b" the function answers false, and its first piece stays.
  await Promise.all([isWritten, journals.replaceInSteps("b", long, () => false)]);
  journals.add("a", Buffer.from("second"));

  // The store closes while this is being written. The promise must still come to an end, and the
  // journal must keep what it had.
  const isCutOff = journals.replaceInSteps("b", long, () => true);
  store.close();
  await isCutOff;
  store = openStore(folder);
  expect([written("a"), written("b")]).toEqual([[long.toString(), "second"], ["first"]]);
  await store.journals.replaceInSteps("b", long, () => true);
  store.journals.remove("a");
  expect([written("a"), written("b")]).toEqual([[], [long.toString()]]);
});

test("a journal keeps the order of its pieces, also of those that earlier lay in one table", () => {
  store.close();
  // Puts pieces straight into the `journals` table, past the store, which has to be closed for it.
  const database = new Database(join(folder, "korvel.sqlite"));
  const add = database.prepare("INSERT INTO journals (key, piece) VALUES ('a', ?)");
  for (const piece of ["1", "2"]) add.run(Buffer.from(piece));
  database.close();
  store = openStore(folder);
  expect(store.journals.grown()).toEqual(["a"]);
  for (let piece = 3; piece < 12; piece++) store.journals.add("a", Buffer.from(String(piece)));
  // Pieces 10 and 11 come after 9, so the order is that of adding, across both ways of storing.
  expect(Buffer.concat(store.journals.read("a")).toString()).toBe("1234567891011");
  store.journals.replace("a", Buffer.from("all"));
  // One piece is left, so there is nothing more to draw together.
  expect(store.journals.grown()).toEqual([]);
  expect(Buffer.concat(store.journals.read("a")).toString()).toBe("all");
});

test("lists that are kept follow every change, in the order in which they will be read again", () => {
  const read = () => ["ana", "ben"].map((reader) => letters(store).listBy("reader.id", reader));
  // Has both lists kept while they are still empty, so that the puts below join them in memory.
  read();
  for (const id of ["a", "b", "c", "d"]) letters(store).put(letter(id, "ana", 1));
  letters(store).patch("b", { text: "changed" });
  letters(store).patch("c", { reader: { id: "ben" } });
  read();
  // Returns to its first reader and must stand between "b" and "d" again, as the database will
  // order it, not at the end.
  letters(store).patch("c", { reader: { id: "ana" } });
  read();
  letters(store).remove("a");
  const fail = () =>
    store.transaction(() => {
      letters(store).put(letter("e", "ana", 1));
      letters(store).remove("d");
      throw new Error("no");
    });
  expect(fail).toThrow("no");
  const kept = read();
  store.close();
  store = openStore(folder);
  // The left side was read before closing, the right side comes from the database alone.
  expect(kept).toEqual(read());
  expect(kept[0]?.map(({ id, text }) => [id, text])).toEqual([
    ["b", "changed"],
    ["c", "c"],
    ["d", "d"],
  ]);
});
