/**
 * Reads markdown line by line for the first "#" heading outside fenced code that still has text
 * once its markup is stripped.
 */
const FENCE = /^ {0,3}(`{3}|~{3})/;
const FIRST_LEVEL_HEADING = /^ {0,3}#[ \t]+(.*?)(?:[ \t]+#+)?[ \t]*$/;

interface TitledText {
  /** The canvas's text as markdown. */
  readonly content?: string | null;
  readonly title?: string | null;
}

/** The first heading of a canvas's text or, without one, its title. */
export function canvasDisplayTitle({ content, title }: TitledText): string {
  return firstHeading(content ?? "") || title?.trim() || "Untitled canvas";
}

function firstHeading(markdown: string): string | undefined {
  let fence: string | undefined;
  for (const line of markdown.split(/[\r\n]/)) {
    const marker = FENCE.exec(line)?.[1];
    if (fence !== undefined) {
      // Only a marker of the same sort closes the fence, so backticks between two "~~~" lines are
      // still code.
      if (marker === fence) fence = undefined;
    } else if (marker) {
      fence = marker;
    } else {
      // A heading of just "![](a.png)" strips down to nothing, and the search goes on.
      const text = plainText(FIRST_LEVEL_HEADING.exec(line)?.[1] ?? "");
      if (text) return text;
    }
  }
  return undefined;
}

function plainText(markdown: string): string {
  return markdown
    .replace(/!?\[([^\]]*)\]\([^)]*\)/g, "$1")
    .replace(/`+([^`]*)`+/g, "$1")
    .replace(/[*_~]/g, "")
    .trim();
}
