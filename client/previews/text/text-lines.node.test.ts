/*
 * Checks the pure helpers behind the text previews without drawing anything: splitting lines,
 * building a comment's target, spreading colours over lines and naming a file's language.
 */
import { expect, test } from "vitest";
import { codeLanguage } from "./code-language";
import { colorsOfLines, packTokens } from "./line-colors";
import { splitLines, textRangeTarget } from "./text-lines";

test("lines end as each system ends them", () => {
  // A line break at the very end starts no further line, while the one in the middle leaves an
  // empty line.
  expect(splitLines("a\r\nb\rc\n\nd\n")).toEqual(["a", "b", "c", "", "d"]);
  expect(textRangeTarget("a\r\nb\r\nc", { startLine: 2, endLine: 3 })).toEqual({
    type: "text_range",
    start_line: 2,
    end_line: 3,
    selected_text: "b\nc",
    selected_text_truncated: false,
  });
  // What a comment quotes is cut at 8000 characters, and the flag tells that it was.
  const long = textRangeTarget("x".repeat(9000), { startLine: 1, endLine: 1 });
  expect([long.selected_text.length, long.selected_text_truncated]).toEqual([8000, true]);
});

test("a colour that goes on over several lines is on each of them", () => {
  const lines = ["let a; /* one", "", "two */ b"];
  const text = lines.join("\n");
  const tokens = [
    { from: 0, to: 3, className: "keyword" },
    { from: text.indexOf("/*"), to: text.indexOf(" b"), className: "comment" },
  ];
  const colors = colorsOfLines(lines, packTokens(tokens));
  expect(lines.map((_, index) => colors.piecesOf(index))).toEqual([
    [{ text: "let", className: "keyword" }, { text: " a; " }, { text: "/* one", className: "comment" }],
    [],
    [{ text: "two */", className: "comment" }, { text: " b" }],
  ]);
});

// An ending beats the content type, as for rules.ts. Without a dot the type decides, stripped of
// its parameters, of all up to the last slash or plus, and of "x-". The name "constructor" would
// find an inherited member if the languages were looked up in a plain object.
test.each([
  ["rules.ts", "video/mp2t", "ts"],
  ["Dockerfile", "application/octet-stream", "dockerfile"],
  ["answer", "application/vnd.api+json; charset=utf-8", "json"],
  ["script", "text/x-python", "python"],
  ["constructor", "", ""],
])("%s of type %s is written in %j", (name, type, language) => {
  expect(codeLanguage(name, type)).toBe(language);
});
