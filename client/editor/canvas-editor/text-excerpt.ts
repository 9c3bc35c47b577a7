/** About as much as a hover card shows. */
const EXCERPT_LENGTH = 600;

const FRONTMATTER = /^---[ \t]*\n[\s\S]*?\n(?:---|\.\.\.)[ \t]*(?:\n|$)/;

/** The first blocks of a markdown text, cut between two of them where that is possible. */
export function textExcerpt(markdown: string): string {
  const text = markdown.replace(FRONTMATTER, "").trim();
  if (text.length <= EXCERPT_LENGTH) return text;
  const start = text.slice(0, EXCERPT_LENGTH);
  const end = start.lastIndexOf("\n\n");
  return end > 0 ? start.slice(0, end) : `${start.trimEnd()}…`;
}
