import { codeFences } from "@/shared/document/markdown/normalize-markdown";

/** A line of running text: neither empty nor marked as a block of another kind, indented code included. */
const TEXT_LINE = /^ {0,3}(?![-*+>#|=`~<]|\d+[.)]\s)\S/;

/** Markdown would join lines that follow each other. Those of a pasted text stay lines, as they were copied. */
export function keepLines(text: string): string {
  const isInCode = codeFences();
  const lines = text.replace(/\r\n?/g, "\n").split("\n");
  return lines
    .map((line, index) => {
      if (isInCode(line) || !line.trim()) return line;
      return TEXT_LINE.test(lines[index + 1] ?? "") ? `${line.trimEnd()}  ` : line;
    })
    .join("\n");
}
