import type { TextRangeTarget } from "../annotations/annotation-target";

/** More would only make the message long: the file goes along with it. */
const MAX_SELECTED_CHARACTERS = 8000;

/** Numbered from 1; both ends belong to the range. */
export interface LineRange {
  readonly startLine: number;
  readonly endLine: number;
}

/** A line break at the very end begins no line of its own. */
export function splitLines(content: string): string[] {
  const lines = content.split(/\r\n|\r|\n/);
  if (lines.length > 1 && lines.at(-1) === "") lines.pop();
  return lines;
}

/** The lines between two of them, whichever comes first. */
export function rangeBetween(line: number, otherLine: number): LineRange {
  return { startLine: Math.min(line, otherLine), endLine: Math.max(line, otherLine) };
}

export function formatRange({ startLine, endLine }: LineRange): string {
  return startLine === endLine ? `Line ${startLine}` : `Lines ${startLine}-${endLine}`;
}

export function textRangeTarget(content: string, { startLine, endLine }: LineRange): TextRangeTarget {
  const text = splitLines(content)
    .slice(startLine - 1, endLine)
    .join("\n");
  return {
    type: "text_range",
    start_line: startLine,
    end_line: endLine,
    selected_text: text.slice(0, MAX_SELECTED_CHARACTERS),
    selected_text_truncated: text.length > MAX_SELECTED_CHARACTERS,
  };
}

export function isOneLine(content: string): boolean {
  return !/[\r\n]/.test(content.trimEnd());
}
