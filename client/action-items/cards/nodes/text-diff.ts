import type { Node, Schema } from "@tiptap/pm/model";
import { diffWordsWithSpace } from "diff";
import { createStaticTextNode } from "./layout";

/** Two versions of a text in one: what is new, what goes, and what stays between them. */
export function buildTextDiffNodes(schema: Schema, before: string, after: string): readonly Node[] {
  return diffWordsWithSpace(before, after).map(({ value, added, removed }) => {
    const className = added
      ? "bg-diff-addition rounded-sm"
      : removed
        ? "bg-diff-deletion rounded-sm line-through opacity-60"
        : "whitespace-pre-wrap";
    return createStaticTextNode(schema, { className }, value);
  });
}

interface SplitText {
  readonly before: string;
  readonly match: string;
  readonly after: string;
}

/** Parts a text at the first place of a term, which may be wrapped otherwise there. */
export function splitAroundMatch(text: string, term: string): SplitText {
  const words = term.split(/\s+/).filter(Boolean).map(escapePattern);
  const found = words.length > 0 ? new RegExp(words.join("\\s+")).exec(text) : null;
  if (!found) return { before: text, match: "", after: "" };
  const [match] = found;
  return { before: text.slice(0, found.index), match, after: text.slice(found.index + match.length) };
}

function escapePattern(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\]/g, "\\$&");
}
