const FRONTMATTER_START = /^---[ \t]*$/;
const FRONTMATTER_END = /^(?:---|\.\.\.)[ \t]*$/;
const FENCE = /^ {0,3}(`{3,}|~{3,})(.*)$/;
const TASK_ITEM = /^[ \t]*[*+-] \[[ xX]\] /;
const BLANK = /^[ \t]*$/;

/** Takes the blank lines out from between task items, so that they make one list. Code and frontmatter stay as they are. */
export function normalizeMarkdown(text: string): string {
  const lines = text.split("\n");
  const start = frontmatterLength(lines);
  const output = lines.slice(0, start);
  const isInCode = codeFences();
  for (let index = start; index < lines.length; index++) {
    const line = lines[index] ?? "";
    output.push(line);
    if (isInCode(line) || !TASK_ITEM.test(line)) continue;
    const [next, afterNext] = [lines[index + 1], lines[index + 2]];
    if (next !== undefined && BLANK.test(next) && TASK_ITEM.test(afterNext ?? "")) index++;
  }
  return output.join("\n");
}

/** The number of lines that a text's frontmatter takes up with both its marks; 0 without one. */
export function frontmatterLength(lines: readonly string[]): number {
  if (!FRONTMATTER_START.test(lines[0] ?? "")) return 0;
  return lines.findIndex((line, index) => index > 0 && FRONTMATTER_END.test(line)) + 1;
}

/** Asked for one line after the other, tells whether the line belongs to a fenced code block. */
export function codeFences(): (line: string) => boolean {
  let open: string | undefined;
  return (line) => {
    const [, fence, rest = ""] = FENCE.exec(line) ?? [];
    if (!fence) return open !== undefined;
    // With another backtick behind it, a run of backticks is code within a line.
    if (open === undefined && fence.startsWith("`") && rest.includes("`")) return false;
    if (open === undefined) open = fence;
    else if (fence[0] === open[0] && fence.length >= open.length && rest.trim() === "") open = undefined;
    return true;
  };
}
