import type { CodeToken } from "@/client/kit/code/code-highlighter";

/** A longer line was written by a machine, and has more colours than a page can draw. */
const MAX_COLORED_LINE = 5000;

/** Of a long text there are too many tokens to be handed on one by one. */
export interface PackedTokens {
  /** For each token where it begins, where it ends and the place of its class name, in their order. */
  readonly marks: Int32Array<ArrayBuffer>;
  readonly classNames: readonly string[];
}

const MARKS_OF_TOKEN = 3;

export const NO_TOKENS: PackedTokens = { marks: new Int32Array(), classNames: [] };

export function packTokens(tokens: readonly CodeToken[]): PackedTokens {
  const places = new Map<string, number>();
  const marks = new Int32Array(tokens.length * MARKS_OF_TOKEN);
  for (const [index, { from, to, className }] of tokens.entries()) {
    const place = places.get(className) ?? places.size;
    places.set(className, place);
    marks.set([from, to, place], index * MARKS_OF_TOKEN);
  }
  return { marks, classNames: [...places.keys()] };
}

/** A part of a line, plain or in one colour. */
export interface LinePiece {
  readonly text: string;
  readonly className?: string | undefined;
}

/** The colours of a text, told for single lines. What goes on over several lines is coloured in each. */
export interface LineColors {
  /** Of the line with this index. */
  readonly piecesOf: (index: number) => readonly LinePiece[];
}

/** The tokens belong to the lines joined by line breaks. */
export function colorsOfLines(lines: readonly string[], { marks, classNames }: PackedTokens): LineColors {
  const starts: number[] = [];
  let length = 0;
  for (const line of lines) {
    starts.push(length);
    length += line.length + 1;
  }
  return {
    piecesOf(index) {
      const line = lines[index] ?? "";
      if (line.length > MAX_COLORED_LINE) return [{ text: line }];
      const start = starts[index] ?? 0;
      const pieces: LinePiece[] = [];
      let position = 0;
      for (let at = firstEndingAfter(marks, start); at < marks.length; at += MARKS_OF_TOKEN) {
        const [tokenFrom = 0, tokenTo = 0, place = 0] = marks.subarray(at, at + MARKS_OF_TOKEN);
        const [from, to] = [Math.max(tokenFrom - start, 0), Math.min(tokenTo - start, line.length)];
        if (from >= line.length) break;
        if (from > position) pieces.push({ text: line.slice(position, from) });
        pieces.push({ text: line.slice(from, to), className: classNames[place] });
        position = to;
      }
      if (position < line.length) pieces.push({ text: line.slice(position) });
      return pieces;
    },
  };
}

/** Tokens don't overlap. */
function firstEndingAfter(marks: Int32Array, position: number): number {
  let [low, high] = [0, marks.length / MARKS_OF_TOKEN];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((marks[middle * MARKS_OF_TOKEN + 1] ?? 0) > position) high = middle;
    else low = middle + 1;
  }
  return low * MARKS_OF_TOKEN;
}
