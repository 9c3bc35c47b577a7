import type { CodeToken } from "@/client/kit/code/code-highlighter";

/** A longer line was written by a machine, and has more colours than a page can draw. */
const MAX_COLORED_LINE = 5000;

/** A part of a line, plain or in one colour. */
export interface LinePiece {
  readonly text: string;
  readonly className?: string;
}

/** The colours of a text, told for single lines. What goes on over several lines is coloured in each. */
export interface LineColors {
  /** Of the line with this index. */
  readonly piecesOf: (index: number) => readonly LinePiece[];
}

/** `tokens` belong to the lines joined by line breaks. */
export function colorsOfLines(lines: readonly string[], tokens: readonly CodeToken[]): LineColors {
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
      const end = start + line.length;
      const pieces: LinePiece[] = [];
      let position = start;
      for (let next = firstEndingAfter(tokens, start); next < tokens.length; next += 1) {
        const token = tokens[next];
        if (!token || token.from >= end) break;
        const from = Math.max(token.from, start);
        const to = Math.min(token.to, end);
        if (from > position) pieces.push({ text: line.slice(position - start, from - start) });
        if (to > from)
          pieces.push({ text: line.slice(from - start, to - start), className: token.className });
        position = to;
      }
      if (position < end) pieces.push({ text: line.slice(position - start) });
      return pieces;
    },
  };
}

/** Tokens stand in their order and don't overlap. */
function firstEndingAfter(tokens: readonly CodeToken[], position: number): number {
  let [low, high] = [0, tokens.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((tokens[middle]?.to ?? 0) > position) high = middle;
    else low = middle + 1;
  }
  return low;
}
