/*
 * Runs awkward titles through `copyName` in a folder where just notes.md is taken, in capitals or
 * not.
 */
import { expect, test } from "vitest";
import { copyName } from "./copy-names";

// "ü" takes two bytes, so 100 of 300 fit into the 200; the ending comes on top.
test.each([
  ["Budget 2026.xlsx", "Budget 2026.xlsx"],
  ["../../x", "x"],
  ["..", "file"],
  ["/etc/passwd", "etc-passwd"],
  ["..\\..\\x.txt", "x.txt"],
  ["-rf", "rf"],
  [".bashrc", "bashrc"],
  ["a\n\u0000b\u202e.txt", "a-b-.txt"],
  ["notes.md", "notes-2.md"],
  ["NOTES.md", "NOTES-2.md"],
  [`${"ü".repeat(300)}.pdf`, `${"ü".repeat(100)}.pdf`],
  ["", "file"],
])("%j is found in the shell's folder as %j", (title, name) => {
  expect(copyName(title, (each) => each.toLowerCase() === "notes.md")).toBe(name);
});
