/*
 * Checks which commands a query finds, and in which order.
 */
import type { Editor } from "@tiptap/core";
import { expect, test } from "vitest";
import { findSlashCommands } from "./slash-command-groups";

/**
 * With no node active, no command is hidden. "ul" also finds the rule, as "Rule" contains it.
 */
const editor = { isActive: () => false } as Partial<Editor> as Editor;

test.each([
  ["h", ["heading1", "heading2", "heading3", "horizontalRule"]],
  ["h1", ["heading1"]],
  ["hr", ["horizontalRule"]],
  ["ul", ["bulletList", "horizontalRule"]],
  ["flow", []],
  [" Flowchart ", ["mermaidDiagram"]],
])("/%s finds %j", (query, names) => {
  const found = findSlashCommands(query, editor).flatMap(({ commands }) => commands);
  expect(found.map(({ name }) => name)).toEqual(names);
});
