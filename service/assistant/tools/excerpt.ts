import { z } from "zod";

/** A model reads at most so much of one text at a time. */
const LONGEST = 60_000;

export const FROM_LINE = z.number().int().min(1).optional().describe("Begins at this line of a long text");

const NEW_LINE = 10;

/**
 * The part of a text that fits into a result, from a line on, and the line at which it goes on. It makes no list of the
 * lines: a file may hold millions.
 */
export function excerpt(text: string, fromLine = 1): string {
  let line = 1;
  let lineStart = 0;
  let [start, end, next] = [text.length, text.length, fromLine];
  for (let place = 0; place <= text.length; place++) {
    if (place < text.length && text.charCodeAt(place) !== NEW_LINE) continue;
    if (line === fromLine) {
      start = lineStart;
      end = Math.min(place, start + LONGEST);
      next++;
    } else if (line === next && place < start + LONGEST) {
      end = place;
      next++;
    }
    line++;
    lineStart = place + 1;
  }
  const shown = text.slice(start, end);
  if (fromLine === 1 && next === line) return shown;
  const rest = next >= line ? "" : ` Go on with from_line ${next}.`;
  return `${shown}\n[Lines ${fromLine} to ${next - 1} of ${line - 1}.${rest}]`;
}
