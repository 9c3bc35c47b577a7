import type { Node, Schema } from "@tiptap/pm/model";
import { normalizeMarkdown } from "./normalize-markdown";
import { readMarkdown } from "./read-markdown";
import { trimTrailingNewlines, withoutLastNewlines } from "./trim-newlines";
import { writeMarkdown } from "./write-markdown";

/**
 * Both engines read and write the same markdown. The native one also makes one list of task items that blank lines
 * part, and keeps the line feed after a final table.
 */
export type MarkdownEngine = "native" | "legacy";

export function markdownEngineFromFlag(value: unknown): MarkdownEngine {
  return value === true || value === "1" ? "native" : "legacy";
}

export function readDocument(engine: MarkdownEngine, schema: Schema, markdown: string): Node {
  return readMarkdown(schema, engine === "native" ? normalizeMarkdown(markdown) : markdown);
}

export function writeDocument(engine: MarkdownEngine, node: Node): string {
  const markdown = writeMarkdown(node);
  return engine === "native" ? trimTrailingNewlines(markdown, node) : withoutLastNewlines(markdown);
}
