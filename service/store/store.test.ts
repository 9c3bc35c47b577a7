import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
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
  store.close();
  rmSync(folder, { recursive: true });
});

test("records keep their place when they change, and come back after the file is opened again", () => {
  for (const id of ["a", "b", "c"]) notes(store).put({ id, text: id });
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
    expect(heard).toEqual([]);
  });
  expect(heard).toEqual(["put"]);
});

test("what a reader holds can't change a record", () => {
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
    expect([named("one"), named("two")]).toEqual([[], ["a"]]);
  });
  const fail = () =>
    store.transaction(() => {
      notes(store).remove("a");
      throw new Error("no");
    });
  expect(fail).toThrow("no");
  expect(named("two")).toEqual(["a"]);
});
