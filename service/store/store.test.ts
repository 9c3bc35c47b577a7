import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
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
