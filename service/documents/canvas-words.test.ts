/*
 * Runs `keepWords` on a real store in a temporary folder and asks `canvasesWithWords` what can be
 * found. Words are read some time after a canvas is written, so the tests wait for them, and check
 * that neither a failed write nor a stop in between loses any.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setImmediate as turn } from "node:timers/promises";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { MINUTE_MS } from "@/shared/durations";
import { type CanvasRecord, canvases } from "../records/canvases";
import { openStore, type Store } from "../store/store";
import { canvasesWithWords, keepWords } from "./canvas-words";

let folder: string;
let store: Store;
let endKeeping: () => void;

/**
 * The folder outlasts `end`, so calling `end` and then `start` within a test acts as a restart on
 * the same data.
 */
const start = () => {
  store = openStore(folder);
  endKeeping = keepWords(store);
};
const end = () => {
  endKeeping();
  store.close();
};

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "korvel-words-"));
  start();
});
afterEach(() => {
  end();
  rmSync(folder, { recursive: true });
});

test("words that found no room on the disk are stored later", async () => {
  // `setImmediate` stays real: the loop below waits with it for the failure to be logged, and
  // would never get on if it were faked too.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const put = vi.spyOn(store.words, "put").mockImplementation(() => {
    throw new Error("database or disk is full");
  });
  canvases(store).put({ id: "a", title: "a", content: "harbour" } as CanvasRecord);
  while (log.mock.calls.length === 0) await turn();
  for (const spy of [put, log]) spy.mockRestore();
  vi.advanceTimersByTime(MINUTE_MS);
  vi.useRealTimers();
  await vi.waitFor(() => expect([...canvasesWithWords(store, ["harbour"])]).toEqual(["a"]));
});

test("words that a crash left unread are found after the next start", async () => {
  const found = (word: string) => [...canvasesWithWords(store, [word])].sort();
  const write = (id: string, content: string) =>
    canvases(store).put({ id, title: id, content } as CanvasRecord);
  for (const id of ["a", "b", "c"]) write(id, "harbour");
  await vi.waitFor(() => expect(found("harbour")).toEqual(["a", "b", "c"]));
  // Nothing of this is read before the end.
  write("a", "lighthouse");
  canvases(store).remove("b");
  write("d", "lighthouse");
  // No `await` stands between these changes and the end, so the event loop has had no turn in
  // which their words could be read.
  end();

  start();
  await vi.waitFor(() => expect(found("lighthouse")).toEqual(["a", "d"]));
  // `a` has other words by now and `b` is gone, so catching up must also take old words away.
  expect(found("harbour")).toEqual(["c"]);
  end();

  start();
  // Asked at once, without waiting: the run before must have recorded that it caught up. The store
  // stays open for `afterEach`, which ends it.
  expect(store.words.behind("canvases")).toEqual([]);
});
