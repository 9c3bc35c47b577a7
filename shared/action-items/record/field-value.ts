import { Fragment, type Node } from "@tiptap/pm/model";
import { readMarkdownBlocks } from "@/shared/document/markdown/read-markdown";
import { writeContent } from "@/shared/document/markdown/write-markdown";
import { valueText } from "./action-value";

/** The value of an edited text field, in the kind of the value that stood there: a number stays a number. */
export function writtenValue(text: string, stored: unknown): unknown {
  if (valueText(stored) === text) return stored;
  if (typeof stored === "number" && text.trim() !== "" && Number.isFinite(Number(text))) return Number(text);
  if (typeof stored === "boolean" && ["true", "false"].includes(text)) return text === "true";
  if (typeof stored !== "object" || stored === null) return text;
  try {
    return JSON.parse(text);
  } catch {
    // Half written, or no longer meant as one: it goes along as it stands.
    return text;
  }
}

/** The same where only a number is meant: an emptied field has none. */
export function writtenNumber(text: string, stored: unknown): unknown {
  if (valueText(stored) === text) return stored;
  if (text.trim() === "") return null;
  const number = Number(text);
  return Number.isFinite(number) ? number : text;
}

/** The markdown of a field; the stored one as long as it makes the same text. */
export function writtenMarkdown(field: Node, stored: unknown): unknown {
  const markdown = fieldMarkdown(field);
  return markdown === ownMarkdown(field, valueText(stored)) ? stored : markdown;
}

export function fieldMarkdown(field: Node): string {
  return writeContent(field).replace(/\n+$/, "");
}

/** The markdown that we would write for a field's stored text. A field that nobody edits stays the same node. */
const ownTexts = new WeakMap<Node, { readonly stored: string; readonly markdown: string }>();

function ownMarkdown(field: Node, stored: string): string {
  const known = ownTexts.get(field);
  if (known?.stored === stored) return known.markdown;
  const markdown = fieldMarkdown(field.copy(Fragment.from(readMarkdownBlocks(field.type.schema, stored))));
  ownTexts.set(field, { stored, markdown });
  return markdown;
}
