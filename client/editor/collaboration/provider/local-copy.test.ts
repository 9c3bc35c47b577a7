/*
 * Runs LocalCopy against the browser's real database: a document is opened, changed and closed,
 * then a fresh one is opened under the same name to see what was stored. The tests share that one
 * name, so each has to leave neither an open copy nor a database behind. The last test replaces
 * the database with one that fails.
 */
import { afterEach, expect, test, vi } from "vitest";
import { applyUpdate, Doc } from "yjs";
import { markOrigin } from "@/shared/collaboration/document-origin";
import { LocalCopy } from "./local-copy";

const NAME = "user_ana:plan";
const copies: LocalCopy[] = [];

afterEach(async () => {
  // Closing comes first because an open connection holds up the deletion. Taking the copies out of
  // the list keeps the next test from closing them again.
  for (const copy of copies.splice(0)) await copy.close();
  indexedDB.deleteDatabase(NAME);
  vi.restoreAllMocks();
});

async function open(document = new Doc()) {
  const copy = new LocalCopy(NAME, document);
  copies.push(copy);
  await copy.whenLoaded;
  return { copy, words: document.getText("words") };
}

test("what was typed is there when the document is opened again", async () => {
  const document = new Doc();
  document.getText("words").insert(0, "before ");
  const first = await open(document);
  // "before " has 7 characters, so this appends. That part was in the document before the copy
  // existed and is stored from its initial state, this one from an update.
  first.words.insert(7, "and after");
  await first.copy.close();
  const second = await open();
  expect(second.words.toString()).toBe("before and after");
  expect(second.copy.isKept).toBe(true);
});

test("what many people have written letter by letter opens at once", async () => {
  const document = new Doc();
  const first = await open(document);
  const lines = Array.from({ length: 30 }, () => new Doc().getText("words"));
  // Each line is a Yjs document of its own, so the letters come from 30 clients in turn, 400 from
  // each. Every letter reaches the copy as a separate update, far beyond the 200 pieces from which
  // opening joins them.
  for (const { doc } of lines) doc?.on("update", (letter) => applyUpdate(document, letter));
  for (let letter = 0; letter < 12_000; letter++) {
    const line = lines[letter % 30];
    line?.insert(line.length, "a");
  }
  await first.copy.close();
  const begun = performance.now();
  expect((await open()).words.length).toBe(12_000);
  expect(performance.now() - begun).toBeLessThan(1000);
});

test("a long text that was just pasted is kept although the page goes at once", async () => {
  const frame = document.body.appendChild(document.createElement("iframe"));
  const ofFrame = frame.contentWindow?.indexedDB;
  if (!ofFrame) throw new Error("A frame without a database");
  // The copy opens its database through the frame, so removing the frame stands in for a page that
  // goes away in the middle of writing.
  vi.spyOn(window, "indexedDB", "get").mockReturnValue(ofFrame);
  const { copy, words } = await open();
  const pasted = "a long paste ".repeat(100_000);
  words.insert(0, pasted);
  frame.remove();
  vi.restoreAllMocks();
  // Nothing answers there any more.
  copies.length = 0;
  // Not awaited, since the write it waits for may never settle.
  void copy.close();
  expect((await open()).words.length).toBe(pasted.length);
});

test("of several windows one takes care of what closed ones left, and then the next", async () => {
  // Opened one after the other, so the first is ahead in the queue for the lock.
  const [first, second] = [await open(), await open()];
  await expect.poll(() => first.copy.answersForOthers).toBe(true);
  expect(second.copy.answersForOthers).toBe(false);
  await first.copy.close();
  await expect.poll(() => second.copy.answersForOthers).toBe(true);
});

test("a document that the service has begun anew takes nothing from the old one", async () => {
  const old = new Doc();
  markOrigin(old);
  const first = await open(old);
  first.words.insert(0, "old");
  await first.copy.close();
  const begun = new Doc();
  // The two origins differ, so opening clears the stored changes before they are read.
  markOrigin(begun);
  begun.getText("words").insert(0, "new");
  expect((await open(begun)).words.toString()).toBe("new");
});

test("without a database in the browser the document lives on, and nobody says that it is kept", async () => {
  vi.spyOn(indexedDB, "open").mockImplementation(() => {
    throw new DOMException("Not here", "SecurityError");
  });
  vi.spyOn(console, "warn").mockImplementation(() => {});
  const { copy, words } = await open();
  words.insert(0, "still here");
  await copy.whenLoaded;
  expect([copy.isKept, words.toString()]).toEqual([false, "still here"]);
});
