/*
 * Pins down what the two comparisons mark, for instructions and for restriction policies. The
 * instruction cases flatten each block into a short text, so that content, mark and list number
 * are checked together. The policy case builds two snapshots that differ in known places and
 * reduces both sides to their marks.
 */
import { expect, test } from "vitest";
import {
  type DiffBlockItem,
  diffMarkdownBlocks,
} from "@/client/things/publication/diff/instructions/diff-markdown-blocks";
import { diffRestrictionPolicy } from "@/client/things/publication/diff/policy/diff-restriction-policy";

/**
 * Joins what is set: content "c", mark "removed" and number 3 become "c | removed | 3". An
 * unmarked block outside an ordered list is its content alone.
 */
const marked = (blocks: readonly DiffBlockItem[]) =>
  blocks.map(({ content, marker, listStart }) => [content, marker, listStart].filter(Boolean).join(" | "));

// Each row holds a name, both texts and the blocks expected on either side. Items are compared
// without their numbers, so "a" stays unmarked when a new item moves it from 1 to 2. A first item
// that goes from 1 to 5 is marked on both sides, though its text is the same.
test.each([
  ["line ends of another system", "A\r\n\r\nB", "A\n\nC", ["A", "B | removed"], ["A", "C | added"]],
  [
    "an item with a new text",
    "1. a\n2. b\n3. c\n4. d",
    "1. a\n2. b\n3. x\n4. d",
    ["1. a | 1", "2. b | 2", "3. c | removed | 3", "4. d | 4"],
    ["1. a | 1", "2. b | 2", "3. x | added | 3", "4. d | 4"],
  ],
  [
    "an item before the others",
    "1. a\n2. b",
    "1. new\n2. a\n3. b",
    ["1. a | 1", "2. b | 2"],
    ["1. new | added | 1", "2. a | 2", "3. b | 3"],
  ],
  ["a list with another start", "1. a", "5. a", ["1. a | removed | 1"], ["5. a | added | 5"]],
  ["instructions where there were none", "", "- a\n- b", [], ["- a | added", "- b | added"]],
])("instructions are compared block by block: %s", (_, before, after, previous, proposed) => {
  const diff = diffMarkdownBlocks(before, after);
  expect(marked(diff.previous)).toEqual(previous);
  expect(marked(diff.proposed)).toEqual(proposed);
});

test("links find the addresses that stand in another block, which is shown as written", () => {
  const definition = "[plan]: https://plan.example";
  const { proposed } = diffMarkdownBlocks("", `Read the [plan].\n\n${definition}\n\nDone.`);
  // The middle block is the definition itself and has no Markdown to render. The other two get it
  // appended, since each block is rendered alone and its links would otherwise lead nowhere.
  expect(proposed.map(({ markdown }) => markdown)).toEqual([
    `Read the [plan].\n\n${definition}`,
    undefined,
    `Done.\n\n${definition}`,
  ]);
});

test("a policy marks what was added, removed or changed, and nothing else", () => {
  // Without an access of its own, which counts as full access; "no_access" below is therefore a
  // change.
  const beta = { resource_type: "channel", resource_id: "beta" };
  const before = {
    default_access: "read_only",
    system_overrides: [
      { key: "slack", access: "read_only", resource_overrides: [beta] },
      { key: "github", access: ["merge", "comment"] },
    ],
  } as const;
  // The access of slack and of beta changes and linear is new. The actions of github only trade
  // places, which must leave no mark.
  const after = {
    default_access: "read_only",
    system_overrides: [
      { key: "slack", access: "full_access", resource_overrides: [{ ...beta, access: "no_access" }] },
      { key: "github", access: ["comment", "merge"] },
      { key: "linear" },
    ],
  } as const;
  const { previous, proposed } = diffRestrictionPolicy(structuredClone(before) as never, after as never);
  // Takes the mark of the first resource only; systems without resources give undefined there.
  const marks = ({ defaultAccess, systems }: typeof previous) => [
    defaultAccess,
    ...systems.map(({ system, row, access, resources }) => [system.key, row, access, resources[0]?.access]),
  ];
  expect(marks(previous)).toEqual([
    undefined,
    ["slack", undefined, "removed", "removed"],
    ["github", undefined, undefined, undefined],
  ]);
  expect(marks(proposed)).toEqual([
    undefined,
    ["slack", undefined, "added", "added"],
    ["github", undefined, undefined, undefined],
    ["linear", "added", undefined, undefined],
  ]);
});
