/** A piece of text that stays together on its line: a word, a part of one, or the blanks between two. */
export interface TextPiece {
  readonly text: string;
  readonly width: number;
}

const LINE_BREAK = "\n";

export function wordsAndBlanks(text: string): string[] {
  return text.match(/\s+|\S+/g) ?? [];
}

export function isBlank({ text }: TextPiece): boolean {
  return !text.trim();
}

export function widthOf(pieces: readonly TextPiece[]): number {
  return pieces.reduce((sum, { width }) => sum + width, 0);
}

/** Lines no wider than the limit, if each piece fits. Blanks where a line turns are left out. */
export function fillLines<Piece extends TextPiece>(pieces: readonly Piece[], limit: number): Piece[][] {
  const lines: Piece[][] = [];
  let line: Piece[] = [];
  let width = 0;
  let isFull = false;
  const endLine = () => {
    lines.push(line);
    line = [];
    width = 0;
    isFull = false;
  };
  const turn = () => {
    while (line.length > 0 && isBlank(line[line.length - 1] as Piece)) line.pop();
    endLine();
  };
  const add = (piece: Piece) => {
    line.push(piece);
    width += piece.width;
  };

  for (const word of words(pieces)) {
    const [first] = word;
    if (!first) continue;
    if (first.text === LINE_BREAK) {
      endLine();
    } else if (isBlank(first)) {
      if (width + first.width > limit) isFull = true;
      else add(first);
    } else if (widthOf(word) <= limit) {
      if (isFull || width + widthOf(word) > limit) turn();
      word.forEach(add);
    } else {
      for (const piece of word) {
        if (line.length > 0 && (isFull || width + piece.width > limit)) turn();
        add(piece);
      }
    }
  }
  lines.push(line);
  return lines;
}

/** A word whose letters look different comes in several pieces, which no line parts if it fits into one. */
function words<Piece extends TextPiece>(pieces: readonly Piece[]): Piece[][] {
  const found: Piece[][] = [];
  let previous: Piece | undefined;
  for (const piece of pieces) {
    if (previous && !isBlank(previous) && !isBlank(piece)) found[found.length - 1]?.push(piece);
    else found.push([piece]);
    previous = piece;
  }
  return found;
}

/** How much of the text's beginning fits, by its length: at least one character. */
export function fittingLength(text: string, limit: number, measure: (text: string) => number): number {
  let fits = 1;
  let tooLong = 2;
  // Long texts are never measured whole.
  while (tooLong <= text.length && measure(text.slice(0, tooLong)) <= limit) {
    fits = tooLong;
    tooLong *= 2;
  }
  tooLong = Math.min(tooLong, text.length + 1);
  while (tooLong - fits > 1) {
    const middle = Math.floor((fits + tooLong) / 2);
    if (measure(text.slice(0, middle)) <= limit) fits = middle;
    else tooLong = middle;
  }
  return isInsideCharacter(text, fits) ? (fits > 1 ? fits - 1 : 2) : fits;
}

/** Characters beyond the first 65,536 take two places in a text. */
function isInsideCharacter(text: string, length: number): boolean {
  return (text.codePointAt(length - 1) ?? 0) > 0xffff;
}

/** A word too wide for any line in parts that fit. */
export function cutWord(word: string, limit: number, measure: (text: string) => number): string[] {
  const parts: string[] = [];
  let rest = word;
  while (rest) {
    const length = fittingLength(rest, limit, measure);
    parts.push(rest.slice(0, length));
    rest = rest.slice(length);
  }
  return parts;
}
