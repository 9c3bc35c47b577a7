/*
 * Checks `diffNodeLists` on small documents. Each row of the table reads two Markdown texts with
 * the canvas schema, compares their top blocks and turns the changes into short strings, so that
 * order, kind, place and words are all compared at once. The last test builds its nodes by hand
 * instead, to set attributes directly.
 */
import type { Node } from "@tiptap/pm/model";
import { expect, test } from "vitest";
import { readDocument } from "@/shared/document/markdown/engines";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { diffNodeLists, type SnapshotDiffChange } from "./diff-nodes";

const read = (markdown: string) => readDocument("legacy", canvasSchema, markdown);

function diff(before: Node, after: Node): string[] {
  return diffNodeLists(before.children, after.children).map((change) => describe(change, after));
}

/** "+" and the new words, "-" and the old ones, each behind the text that stands before it in the new document. */
function describe({ type, from, to, node, text }: SnapshotDiffChange, after: Node): string {
  // Three signs are enough to tell places apart: "open with " gives "th ". The "|" shows whether a
  // change lies inside a block or before it: "a|+x" stands within the second item's paragraph,
  // "a+listItem:b" between two items.
  const before = after.textBetween(0, from, "|", "*").slice(-3);
  const name = node && `${node.type.name}:`;
  // What was removed has no extent in the new document, so its words come from the change itself.
  // A removed picture therefore gives "", an added one the "*" of `textBetween`.
  const words = text ?? (type === "added" ? after.textBetween(from, to, "|", "*") : node?.textContent);
  return `${before}${type === "added" ? "+" : "-"}${name ?? ""}${words}`;
}

// Within a run of changes, removed blocks without a partner come first. In "two paragraphs that
// become one", "One 2" is paired with "One two", the first removed paragraph, so "Three" is
// reported ahead of the words "two" and "2".
test.each<[string, string, string, string[]]>([
  ["the same text", "# One\n\ntwo", "# One\n\ntwo", []],
  ["marks alone", "One **two** three", "**One** two three", []],
  ["one word", "open with twenty teams", "open with forty teams", ["th -twenty", "th +forty"]],
  ["words that follow each other", "a", "a b c", ["a+ b c"]],
  ["a paragraph that becomes a heading", "One", "# One", ["-paragraph:One", "+heading:One"]],
  [
    "two paragraphs that become one",
    "Same\n\nOne two\n\nThree",
    "Same\n\nOne 2",
    ["ame-paragraph:Three", "ne -two", "ne +2"],
  ],
  ["one item of a list", "- a\n- b\n- c", "- a\n- x\n- c", ["a|-b", "a|+x"]],
  ["an item more", "- a\n- c", "- a\n- b\n- c", ["a+listItem:b"]],
  ["a picture for another", "![a](/a.png)", "![a](/b.png)", ["-image:", "+image:*"]],
  [
    "a person for another",
    "[@Ana](/users/user_a) asks",
    "[@Ben](/users/user_b) asks",
    ["-zr_user_mention:", "+zr_user_mention:*"],
  ],
  [
    "a table's cell",
    "| a | b |\n| --- | --- |\n| c | d |",
    "| a | b |\n| --- | --- |\n| c | e |",
    ["|c|-d", "|c|+e"],
  ],
  ["an emoji of several signs", "Go 👩‍🚀 now", "Go 👩‍🔬 now", ["Go -👩‍🚀", "Go +👩‍🔬"]],
  ["Japanese", "明日会う", "今日会う", ["-明", "+今"]],
])("%s", (_, before, after, changes) => {
  expect(diff(read(before), read(after))).toEqual(changes);
});

test("what a document gets by itself is no change", () => {
  const heading = (id: string) =>
    canvasSchema.node("heading", { level: 1, id, "data-toc-id": id }, [canvasSchema.text("One")]);
  const before = canvasSchema.node("doc", null, [heading("a")]);
  // The other `id` is left out of the heading's key, and the empty paragraph at the end is dropped
  // before changes are gathered.
  const after = canvasSchema.node("doc", null, [heading("b"), canvasSchema.node("paragraph")]);
  expect(diff(before, after)).toEqual([]);
});
