/*
 * Checks where a text is cut and, above all, where it must stay whole.
 */
import { expect, test } from "vitest";
import { splitMarkdownBlocks } from "./markdown-blocks";

// Each row has a name, a text and its pieces; a bare string means one piece. In the fence row
// "~~~" doesn't close "```", but the longer "````" does. The `<pre>` row stays whole because
// markup ends the search before its own line is cut off.
test.each([
  ["paragraphs", "one\ntwo\n\n\nthree", ["one\ntwo", "three"]],
  ["a heading and a table", "# One\ntwo\n\n| a |\n| - |\n\nthree", ["# One\ntwo", "| a |\n| - |", "three"]],
  [
    "a list with room between its items",
    "1. one\n\n   more\n\n2. two\n\nthree",
    ["1. one\n\n   more\n\n2. two", "three"],
  ],
  ["code with blank lines", "```ts\na\n\nb\n~~~\n\n````\n\nc", ["```ts\na\n\nb\n~~~\n\n````", "c"]],
  ["code that isn't closed yet", "one\n\n~~~\na\n\nb", ["one", "~~~\na\n\nb"]],
  ["code in a list", "- a\n  ```\n  b\n\n  c\n  ```\n\nd", ["- a\n  ```\n  b\n\n  c\n  ```", "d"]],
  ["code that may end with its list or not", "- a\n  ```\nb\n\nc\n\nd", ["- a\n  ```\nb\n\nc\n\nd"]],
  ["markup that goes on behind blank lines", "one\n\n<pre>\n\ntwo", ["one", "<pre>\n\ntwo"].join("\n\n")],
  [
    "addresses that stand elsewhere",
    "see [a]\n\ntwo\n\n[a]: https://example.com",
    "see [a]\n\ntwo\n\n[a]: https://example.com",
  ],
])("the blocks of a text: %s", (_, text, blocks) => {
  expect(splitMarkdownBlocks(text)).toEqual([blocks].flat());
});
