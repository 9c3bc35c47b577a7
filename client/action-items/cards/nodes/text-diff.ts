import type { Node, Schema } from "@tiptap/pm/model";
import { diffWordsWithSpace } from "diff";
import { CARD_LOOK } from "@/client/action-items/cards/frame/card-look";
import { createStaticTextNode } from "./layout";

/** Two versions of a text in one: what is new, what goes, and what stays between them. */
export function buildTextDiffNodes(schema: Schema, before: string, after: string): readonly Node[] {
  return diffWordsWithSpace(before, after).map(({ value, added, removed }) => {
    const className = added ? CARD_LOOK.added : removed ? CARD_LOOK.removed : "whitespace-pre-wrap";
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

/**
 * A canvas's text with a new passage in the place of an old one, taken literally. Nothing when the old one isn't there:
 * somebody has changed it. What is shown of an edit and what accepting it does both come from here.
 */
export function replacePassage(text: string, passage: string, replacement: string): string | undefined {
  if (!passage.trim()) return undefined;
  const start = text.indexOf(passage);
  if (start >= 0) return text.slice(0, start) + replacement + text.slice(start + passage.length);
  const { before, match, after } = splitAroundMatch(text, passage);
  if (!match) return undefined;
  // The place that was found begins and ends with a word.
  const isTrimmed = passage === passage.trim();
  return before + (isTrimmed ? replacement : replacement.trim()) + after;
}

function escapePattern(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\]/g, "\\$&");
}
