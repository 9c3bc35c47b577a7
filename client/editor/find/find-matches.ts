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
  /** Counted from the block's first letter. */
  readonly #known = new WeakMap<Node, readonly MatchRange[]>();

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
      for (const { from, to } of this.#matchesIn(block)) matches.push({ from: start + from, to: start + to });
      return false;
    });
    return matches;
  }

  #matchesIn(block: Node): readonly MatchRange[] {
    const known = this.#known.get(block);
    if (known) return known;
    const matches = this.#search(block);
    this.#known.set(block, matches);
    return matches;
  }

  #search(block: Node): MatchRange[] {
    const pieces = block.children.map((node) => ({ node, text: this.#fold(textOf(node)) }));
    const text = pieces.map((piece) => piece.text).join("");
    const matches: MatchRange[] = [];
    let [piece, textStart, start] = [0, 0, 0];
    /** A name in the text is one thing: what is found in it is all of it. */
    const placeOf = (index: number, side: "start" | "end") => {
      for (let each = pieces[piece]; each; each = pieces[++piece]) {
        const offset = index - textStart;
        const isInside = side === "start" ? offset < each.text.length : offset <= each.text.length;
        if (isInside && each.node.isText) return start + offset;
        if (isInside) return side === "start" ? start : start + each.node.nodeSize;
        textStart += each.text.length;
        start += each.node.nodeSize;
      }
      return start;
    };
    for (let index = text.indexOf(this.#term); index >= 0; ) {
      const end = index + this.#term.length;
      const match = { from: placeOf(index, "start"), to: placeOf(end, "end") };
      if (match.from !== matches.at(-1)?.from) matches.push(match);
      index = text.indexOf(this.#term, end);
    }
    return matches;
  }

  #fold(text: string): string {
    if (this.#isCaseSensitive) return text;
    const folded = text.toLowerCase();
    // A few letters are longer in lower case, which would shift all places behind them.
    if (folded.length === text.length) return folded;
    return [...text]
      .map((sign) => (sign.toLowerCase().length === sign.length ? sign.toLowerCase() : sign))
      .join("");
  }
}

function textOf(node: Node): string {
  if (node.isText) return node.text ?? "";
  return node.type.spec.toText?.({ node }) || NO_TEXT;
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
