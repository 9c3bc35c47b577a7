import type { Node } from "@tiptap/pm/model";

export interface MatchRange {
  readonly from: number;
  readonly to: number;
}

export interface SearchTerm {
  readonly term: string;
  readonly isCaseSensitive: boolean;
}

/** Stands for what has no text, so that no match reaches across it. */
const NO_TEXT = "\ufffc";

/**
 * Finds a term in documents. Each block is searched once: nodes never change, and of a long document only the block
 * that somebody writes in is a new one.
 */
export class MatchFinder {
  readonly #term: string;
  readonly #isCaseSensitive: boolean;
  /** The beginnings and ends in turn, counted from the block's first letter. */
  readonly #known = new WeakMap<Node, readonly number[]>();

  constructor({ term, isCaseSensitive }: SearchTerm) {
    this.#isCaseSensitive = isCaseSensitive;
    this.#term = this.#fold(term);
  }

  /** In the document's order. Formatting doesn't part a match, a new block does. */
  find(document: Node): MatchRange[] {
    const matches: MatchRange[] = [];
    if (!this.#term) return matches;
    document.descendants((block, position) => {
      if (!block.isTextblock) return true;
      const start = position + 1;
      const places = this.#matchesIn(block);
      for (let index = 0; index < places.length; index += 2) {
        matches.push({ from: start + (places[index] ?? 0), to: start + (places[index + 1] ?? 0) });
      }
      return false;
    });
    return matches;
  }

  #matchesIn(block: Node): readonly number[] {
    const known = this.#known.get(block);
    if (known) return known;
    const matches = this.#search(block);
    this.#known.set(block, matches);
    return matches;
  }

  #search(block: Node): number[] {
    const { text, places } = this.#isCaseSensitive ? readText(block) : foldedText(block);
    const found: number[] = [];
    const { length } = this.#term;
    for (let index = text.indexOf(this.#term); index >= 0; index = text.indexOf(this.#term, index + length)) {
      const last = index + length - 1;
      const from = places?.[index]?.from ?? index;
      const to = places?.[last]?.to ?? last + 1;
      // Two matches in one name are one.
      if (!places || from !== found.at(-2)) found.push(from, to);
    }
    return found;
  }

  #fold(text: string): string {
    return this.#isCaseSensitive ? text : fold(text);
  }
}

interface BlockText {
  readonly text: string;
  /** The place of each letter in the block, where that isn't its place in `text`. */
  readonly places?: readonly MatchRange[];
}

/** Most blocks hold nothing but text, and each is read once for all terms. */
const folded = new WeakMap<Node, BlockText>();

function foldedText(block: Node): BlockText {
  const known = folded.get(block);
  if (known) return known;
  const read = readText(block);
  const result = { ...read, text: fold(read.text) };
  folded.set(block, result);
  return result;
}

function readText(block: Node): BlockText {
  if (block.children.every(({ isText }) => isText)) return { text: block.textContent };
  let text = "";
  const places: MatchRange[] = [];
  block.forEach((node, offset) => {
    const letters = node.text ?? (node.type.spec.toText?.({ node }) || NO_TEXT);
    text += letters;
    for (let index = 0; index < letters.length; index++) {
      // A name in the text is one thing: what is found in it is all of it.
      const [from, size] = node.isText ? [offset + index, 1] : [offset, node.nodeSize];
      places.push({ from, to: from + size });
    }
  });
  return { text, places };
}

export function fold(text: string): string {
  const lower = text.toLowerCase();
  // A few letters are longer in lower case, which would shift all places behind them.
  if (lower.length === text.length) return lower;
  return [...text]
    .map((sign) => (sign.toLowerCase().length === sign.length ? sign.toLowerCase() : sign))
    .join("");
}

/** The first match that ends behind that place, found by halves. */
export function matchIndexAt(matches: readonly MatchRange[], place: number): number {
  let [low, high] = [0, matches.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((matches[middle]?.to ?? 0) > place) high = middle;
    else low = middle + 1;
  }
  return low;
}
