import type { Node, Schema } from "@tiptap/pm/model";
import { diffWordsWithSpace } from "diff";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { createStaticTextNode } from "./layout";

/** From so many changed words on a text is a new one. To hold every word of a whole canvas against it takes seconds. */
const MOST_DIFFERENCES = 1000;

/** Two versions of a text in one: what is new, what goes, and what stays between them. */
export function buildTextDiffNodes(schema: Schema, before: string, after: string): readonly Node[] {
  const changes = diffWordsWithSpace(before, after, { maxEditLength: MOST_DIFFERENCES }) ?? [
    { value: before, added: false, removed: true },
    { value: after, added: true, removed: false },
  ];
  return joinPassages(changes).map(({ value, added, removed }) => {
    const className = added ? CARD_LOOK.added : removed ? CARD_LOOK.removed : "whitespace-pre-wrap";
    return createStaticTextNode(schema, { className }, value);
  });
}

interface TextChange {
  readonly value: string;
  readonly added: boolean;
  readonly removed: boolean;
}

/** Joins the changes of a rewritten passage: people read the old one and then the new one, not both word by word. */
function joinPassages(changes: readonly TextChange[]): readonly TextChange[] {
  const joined: TextChange[] = [];
  let [gone, come] = ["", ""];
  const endPassage = () => {
    if (gone) joined.push({ value: gone, added: false, removed: true });
    if (come) joined.push({ value: come, added: true, removed: false });
    [gone, come] = ["", ""];
  };
  for (const [index, change] of changes.entries()) {
    const { value, added, removed } = change;
    const isGap = /^[^\S\n]+$/.test(value) && gone !== "" && come !== "" && index < changes.length - 1;
    if (!(added || removed || isGap)) {
      endPassage();
      joined.push(change);
      continue;
    }
    if (!added) gone += value;
    if (!removed) come += value;
  }
  endPassage();
  return joined;
}

interface SplitText {
  readonly before: string;
  readonly match: string;
  readonly after: string;
}

/** Parts a text at the first place of a term, which may be wrapped otherwise there. */
export function splitAroundMatch(text: string, term: string): SplitText {
  // A pattern made of the term would do the same, but for terms as long as a canvas none can be made.
  const words = withPlainSpaces(term).trim();
  const place = words ? withPlainSpaces(text).indexOf(words) : -1;
  if (place < 0) return { before: text, match: "", after: "" };
  const [start, end] = [placeIn(text, place), placeIn(text, place + words.length)];
  return { before: text.slice(0, start), match: text.slice(start, end), after: text.slice(end) };
}

function withPlainSpaces(text: string): string {
  return text.replace(/\s+/g, " ");
}

/** The place in a text that corresponds to a place in the same text with plain spaces. */
function placeIn(text: string, plainPlace: number): number {
  let place = plainPlace;
  for (const { 0: space, index } of text.matchAll(/\s+/g)) {
    if (index >= place) break;
    place += space.length - 1;
  }
  return place;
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
