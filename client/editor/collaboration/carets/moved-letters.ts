import { diffArrays } from "diff";
import type { Letter } from "./shared-letters";

/** From so many differences on, two texts have too little in common for one to be the other one moved. */
const MOST_DIFFERENCES = 2000;

/** Letters that somebody else couldn't know of when they moved the text around them. */
export interface LeftBehind {
  readonly letters: readonly Letter[];
  /** The place in the document after the change at which they belong. */
  readonly place: number;
  /** Whether nothing is left of the letters' line: they get one of their own. */
  readonly isLineGone: boolean;
}

interface Neighbour {
  readonly place: number;
  /** Whether the neighbour's text was moved, that is, deleted and written anew. */
  readonly isMoved: boolean;
}

/**
 * Finds the letters of a document again after a change. Who splits or joins blocks, or makes them a list, deletes text
 * in one place and writes it anew in another.
 */
export class MovedLetters {
  readonly #old: readonly Letter[];
  /** For each old letter the one that it is now. */
  readonly #now: Map<Letter, Letter>;
  readonly leftBehind: readonly LeftBehind[];

  /** `isUnseen` tells which letters whoever made the change may not have known. */
  constructor(letters: readonly Letter[], isUnseen: (letter: Letter) => boolean) {
    this.#old = letters.filter(({ before }) => before !== undefined);
    this.#now = new Map(findMoved(letters, isUnseen).pairs);
    this.leftBehind = this.#findLeftBehind(isUnseen);
  }

  /** The place of a caret after the change that stood at `place` before; nothing where the change didn't reach. */
  placeOf(place: number): { readonly place: number; readonly isLineGone: boolean } | undefined {
    const index = this.#old.findIndex(({ before }) => before === place);
    const letter = this.#old[index];
    if (!letter) return undefined;
    const neighbour = this.#behindPrevious(index) ?? this.#beforeNext(index) ?? this.#lineStart(index);
    return neighbour
      ? { place: neighbour.place, isLineGone: false }
      : { place: letter.blockEnd, isLineGone: true };
  }

  #findLeftBehind(isUnseen: (letter: Letter) => boolean): LeftBehind[] {
    const groups: (LeftBehind & { readonly letters: Letter[] })[] = [];
    this.#old.forEach((letter, index) => {
      if (letter.sign === "" || !isUnseen(letter) || this.#now.has(letter)) return;
      const isStill = letter.after !== undefined;
      const target =
        this.#behindPrevious(index) ??
        this.#beforeNext(index) ??
        (isStill ? undefined : this.#lineStart(index));
      if (isStill && !target?.isMoved) {
        this.#now.set(letter, letter);
        return;
      }
      // Deleted on its own: somebody meant it.
      if (target && !target.isMoved) return;
      const place = target?.place ?? letter.blockEnd;
      const last = groups.at(-1);
      if (last?.place === place) last.letters.push(letter);
      else groups.push({ letters: [letter], place, isLineGone: !target });
    });
    return groups;
  }

  #lineStart(index: number): Neighbour | undefined {
    const start = this.#old.findLast(({ sign }, at) => at <= index && sign === "");
    const now = start && this.#now.get(start);
    return now?.after === undefined ? undefined : { place: now.after, isMoved: now !== start };
  }

  #behindPrevious(index: number): Neighbour | undefined {
    return this.#findInBlock(index, -1);
  }

  #beforeNext(index: number): Neighbour | undefined {
    const next = this.#findInBlock(index + 1, 1);
    return next && { ...next, place: next.place - 1 };
  }

  #findInBlock(from: number, step: 1 | -1): Neighbour | undefined {
    for (let index = from; this.#old[index]?.sign; index += step) {
      const letter = this.#old[index];
      const now = letter && this.#now.get(letter);
      if (now?.after !== undefined) return { place: now.after, isMoved: now !== letter };
    }
    return undefined;
  }
}

interface Comparison {
  readonly pairs: readonly (readonly [Letter, Letter])[];
  readonly removed: number;
  readonly differences: number;
}

function findMoved(letters: readonly Letter[], isUnseen: (letter: Letter) => boolean): Comparison {
  const isStill = ({ before, after }: Letter) => before !== undefined && after !== undefined;
  // These say nothing about where the others moved the text: they stay in any case.
  const known = letters.filter((letter) => !(isStill(letter) && isUnseen(letter)));
  const first = compare(known);
  // Of several equal letters the comparison can't tell which one is missing. It's those typed last: without them the
  // texts must be alike.
  const unseen = known.filter((letter) => letter.before !== undefined && isUnseen(letter));
  unseen.sort((one, other) => other.clock - one.clock);
  const missing = new Set(unseen.slice(0, first.removed));
  if (missing.size === 0) return first;
  const second = compare(known.filter((letter) => !missing.has(letter)));
  return second.differences <= first.differences - missing.size ? second : first;
}

/** Pairs each letter with itself, and each one that is gone with an equal one that is new. */
function compare(letters: readonly Letter[]): Comparison {
  const old = letters.filter(({ before }) => before !== undefined);
  const now = letters.filter(({ after }) => after !== undefined);
  const comparator = (one: Letter, other: Letter) =>
    one === other || (one.after === undefined && other.before === undefined && one.sign === other.sign);
  const pieces = diffArrays(old, now, { comparator, maxEditLength: MOST_DIFFERENCES }) ?? [];
  const pairs: [Letter, Letter][] = [];
  const count = { removed: 0, added: 0 };
  for (const piece of pieces) {
    if (piece.removed) count.removed += piece.count;
    else if (piece.added) count.added += piece.count;
    else {
      for (let step = 0; step < piece.count; step++) {
        const letter = old[pairs.length + count.removed];
        const other = now[pairs.length + count.added];
        if (letter && other) pairs.push([letter, other]);
      }
    }
  }
  return { pairs, removed: count.removed, differences: count.removed + count.added };
}
