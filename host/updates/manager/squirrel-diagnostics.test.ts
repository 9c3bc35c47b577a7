/*
 * Checks `readLogTail` against real files: one far longer than the tail, one shorter, an empty one
 * and one that doesn't exist.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, it } from "vitest";
import { readLogTail } from "./squirrel-diagnostics";

const folder = mkdtempSync(join(tmpdir(), "korvel-tail-"));
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * About 65 kB once joined, roughly eight blocks, so the tail must come out right from a read that
 * starts in the middle of the file. The "ü" takes two bytes in UTF-8.
 */
const lines = Array.from({ length: 3000 }, (_, index) => `Zeile für Zeile ${index}`);

it.each([
  { name: "more lines than asked for", text: lines.join("\n"), tail: lines.slice(-100).join("\n") },
  { name: "fewer", text: "one\ntwo", tail: "one\ntwo" },
  { name: "nothing", text: "", tail: null },
])("the tail of a log with $name", ({ text, tail }) => {
  const path = join(folder, "ShipIt_stdout.log");
  writeFileSync(path, text);
  expect(readLogTail(path, 100)).toBe(tail);
  expect(readLogTail(join(folder, "none"), 100)).toBeNull();
});
