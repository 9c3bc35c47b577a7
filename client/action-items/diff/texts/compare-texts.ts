import { diffArrays, diffWordsWithSpace } from "diff";

/** A stretch of a line. */
interface TextPart {
  readonly text: string;
  readonly isChanged: boolean;
}

export type ComparedLine = readonly TextPart[];

/** What stands beside each other. Where one side has a line more, the other has none. */
export interface ComparedPair {
  readonly before: ComparedLine | null;
  readonly after: ComparedLine | null;
  readonly isChanged: boolean;
}

/**
 * From so many differences on two texts have little in common. To find all of them would take seconds, and what stayed
 * would be single words.
 */
const MOST_LINE_DIFFERENCES = 4000;
const MOST_WORD_DIFFERENCES = 600;
/** Finding differences costs the square of their number. All lines that changed share so much. */
const MOST_WORD_STEPS = 1_500_000;

/** Of how many lines each is held against each, to find those that belong together. */
const MOST_LINE_PAIRS = 2500;
/** Lines belong together when they share this part of their words. */
const ALIKE = 0.5;

/** Compares two texts line by line, and the lines that changed word by word. */
export function compareTexts(before: string, after: string): readonly ComparedPair[] {
  const [old, fresh] = [linesOf(before), linesOf(after)];
  const changes = diffArrays(old, fresh, { maxEditLength: MOST_LINE_DIFFERENCES });
  const pairs = changes
    ? inStretches(changes).flatMap(({ same, gone, come }) => [
        ...pairChanged(gone, come),
        ...same.map((line): LinePair => [line, line]),
      ])
    : pairInOrder(old, fresh);
  const changedCount = pairs.filter(([before, after]) => before !== after).length;
  const share = Math.floor(Math.sqrt(MOST_WORD_STEPS / Math.max(1, changedCount)));
  return pairs.map((pair) => compareLines(pair, Math.min(MOST_WORD_DIFFERENCES, share)));
}

/** A line as it is and as it is proposed. */
type LinePair = readonly [before: string | undefined, after: string | undefined];

/** The end of the last line begins no other. */
function linesOf(text: string): string[] {
  return text ? text.replace(/\r?\n$/, "").split(/\r?\n/) : [];
}

interface Change {
  readonly value: readonly string[];
  readonly added: boolean;
  readonly removed: boolean;
}

/** Lines that went and came in one place, and those after them that stayed. */
interface Stretch {
  readonly gone: string[];
  readonly come: string[];
  readonly same: string[];
}

function inStretches(changes: readonly Change[]): readonly Stretch[] {
  const stretches: Stretch[] = [];
  for (const { value, added, removed } of changes) {
    const last = stretches.at(-1);
    const stretch = last && (last.same.length === 0 || !(added || removed)) ? last : newStretch(stretches);
    const lines = added ? stretch.come : removed ? stretch.gone : stretch.same;
    for (const line of value) lines.push(line);
  }
  return stretches;
}

function newStretch(stretches: Stretch[]): Stretch {
  const stretch: Stretch = { gone: [], come: [], same: [] };
  stretches.push(stretch);
  return stretch;
}

/** Puts each changed line beside what it was, also where a line was written before it. */
function pairChanged(gone: readonly string[], come: readonly string[]): readonly LinePair[] {
  const isPlain = gone.length === come.length || gone.length * come.length > MOST_LINE_PAIRS;
  if (isPlain) return pairInOrder(gone, come);
  const words = new Map([...gone, ...come].map((line) => [line, wordsOf(line)]));
  const changes = diffArrays([...gone], [...come], {
    comparator: (one, other) => areAlike(words.get(one), words.get(other)),
  });
  let [oldPlace, freshPlace] = [0, 0];
  return inStretches(changes).flatMap((stretch) => {
    const nextOld = oldPlace + stretch.gone.length;
    const nextFresh = freshPlace + stretch.come.length;
    const { length } = stretch.same;
    const pairs = [
      ...pairInOrder(gone.slice(oldPlace, nextOld), come.slice(freshPlace, nextFresh)),
      ...pairInOrder(gone.slice(nextOld, nextOld + length), come.slice(nextFresh, nextFresh + length)),
    ];
    [oldPlace, freshPlace] = [nextOld + length, nextFresh + length];
    return pairs;
  });
}

function wordsOf(line: string): ReadonlySet<string> {
  return new Set(line.toLowerCase().match(/[\p{L}\p{N}]+/gu));
}

function areAlike(one: ReadonlySet<string> = new Set(), other: ReadonlySet<string> = new Set()): boolean {
  const shared = [...one].filter((word) => other.has(word)).length;
  return shared > 0 && (2 * shared) / (one.size + other.size) >= ALIKE;
}

function pairInOrder(old: readonly string[], fresh: readonly string[]): readonly LinePair[] {
  return Array.from({ length: Math.max(old.length, fresh.length) }, (_, index) => [old[index], fresh[index]]);
}

function compareLines([before, after]: LinePair, maxEditLength: number): ComparedPair {
  if (before === after) {
    const line = [{ text: before ?? "", isChanged: false }];
    return { before: line, after: line, isChanged: false };
  }
  const changes =
    before !== undefined && after !== undefined
      ? diffWordsWithSpace(before, after, { maxEditLength })
      : undefined;
  if (!changes) return { before: wholeLine(before), after: wholeLine(after), isChanged: true };
  return {
    before: joinParts(changes.filter(({ added }) => !added)),
    after: joinParts(changes.filter(({ removed }) => !removed)),
    isChanged: true,
  };
}

function wholeLine(text: string | undefined): ComparedLine | null {
  return text === undefined ? null : [{ text, isChanged: true }];
}

interface WordChange {
  readonly value: string;
  readonly added: boolean;
  readonly removed: boolean;
}

/** The space between two changed words counts as changed, so that a rewritten passage is one mark. */
function joinParts(changes: readonly WordChange[]): ComparedLine {
  const isChangedAt = (index: number) => changes[index]?.added || changes[index]?.removed || false;
  const parts: TextPart[] = [];
  for (const [index, { value }] of changes.entries()) {
    const isGap = !value.trim() && isChangedAt(index - 1) && isChangedAt(index + 1);
    const isChanged = isChangedAt(index) || isGap;
    const last = parts.at(-1);
    if (last?.isChanged === isChanged) parts[parts.length - 1] = { text: last.text + value, isChanged };
    else parts.push({ text: value, isChanged });
  }
  return parts;
}
