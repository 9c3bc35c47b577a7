const LINE = /[^\r\n]*(?:\r\n|\r|\n|$)/g;
const FENCE = /^ {0,3}(`{3,}(?=[^`]*$)|~{3,})/;
const LIST_ITEM = /^ {0,3}(?:[-*+]|\d{1,9}[.)])(?=\s|$)/;
/** Markup that goes on behind blank lines. */
const LONG_MARKUP = /^ {0,3}<(?:[!?]|(?:pre|script|style|textarea)(?:[\s>]|$))/i;
/** Ends the name of an address or a note that any other block may refer to. */
const DEFINITION = "]:";

interface Fence {
  readonly marks: string;
  readonly indent: number;
  /** The code may belong to a list, and would end with it. */
  readonly isInList: boolean;
}

/**
 * Cuts a markdown text where one block has surely ended and another one begun, so that of a growing text only the
 * last piece is new. In doubt, blocks stay together.
 */
export function splitMarkdownBlocks(text: string): string[] {
  const pieces: string[] = [];
  let start = 0;
  let isBehindBlank = false;
  let hasList = false;
  let fence: Fence | undefined;

  for (const { 0: line, index } of text.matchAll(LINE)) {
    const indent = line.search(/\S/);
    if (indent === -1) {
      isBehindBlank = true;
      continue;
    }
    if (fence) {
      if (fence.isInList && indent < fence.indent) break;
      if (isEndOf(fence, line)) fence = undefined;
      isBehindBlank = false;
      continue;
    }
    if (line.includes(DEFINITION)) return [text];
    if (LONG_MARKUP.test(line)) break;

    const isListItem = LIST_ITEM.test(line);
    if (isBehindBlank && indent === 0 && !(hasList && isListItem)) {
      pieces.push(text.slice(start, index).trimEnd());
      start = index;
      hasList = false;
    }
    isBehindBlank = false;
    hasList ||= isListItem;
    const marks = line.match(FENCE)?.[1];
    if (marks) fence = { marks, indent, isInList: hasList && indent > 0 };
  }
  pieces.push(text.slice(start).trimEnd());
  return pieces;
}

function isEndOf({ marks }: Fence, line: string): boolean {
  const end = line.trim();
  return FENCE.test(line) && end.length >= marks.length && end === marks.charAt(0).repeat(end.length);
}
