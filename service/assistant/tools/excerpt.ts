import { z } from "zod";

/** A model reads at most so much of one text at a time. */
const LONGEST = 60_000;

export const FROM_LINE = z.number().int().min(1).optional().describe("Begins at this line of a long text");

/** As much of a text as fits, from a line on, and where it goes on. */
export function excerpt(text: string, fromLine = 1): string {
  const lines = text.split("\n");
  const shown: string[] = [];
  let length = 0;
  for (const line of lines.slice(fromLine - 1)) {
    length += line.length + 1;
    if (length > LONGEST && shown.length > 0) break;
    shown.push(line.slice(0, LONGEST));
  }
  const next = fromLine + shown.length;
  if (fromLine === 1 && next > lines.length) return shown.join("\n");
  const rest = next > lines.length ? "" : ` Go on with from_line ${next}.`;
  return `${shown.join("\n")}\n[Lines ${fromLine} to ${next - 1} of ${lines.length}.${rest}]`;
}
