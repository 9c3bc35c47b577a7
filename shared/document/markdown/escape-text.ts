/** Signs that markdown would take for markup anywhere in a line. Underscores inside a word are none. */
const MARKUP =
  /[`*\\~[\]]|(?<![a-zA-Z0-9])_|_(?![a-zA-Z0-9])|<(?=[a-zA-Z/!?])|&(?=#?\w+;)|\{(?=\{resource:)/g;

export function escapeText(text: string): string {
  return text.replace(MARKUP, "\\$&");
}

/** Puts a backslash where the start of a line would open a block: a heading, a list, a quote, a rule or a table. */
export function escapeLineStart(line: string, isFirst: boolean): string {
  const spaced = line.replace(/^[ \t]/, (space) => (space === " " ? "&#32;" : "&#9;"));
  if (/^(?:#{1,6}|[-+])(?=\s|$)|^>|^[-\s]+$/.test(spaced)) return `\\${spaced}`;
  if (!isFirst && /^(?:=+\s*|[-|:\s]+)$/.test(spaced)) return `\\${spaced}`;
  return spaced.replace(/^(\d{1,9})([.)])(?=\s|$)/, "$1\\$2");
}

/** The address of a link or picture as it stands in round brackets. */
export function escapeAddress(address: string): string {
  const escaped = address
    .replace(/[\\<>]|&(?=#?\w+;)/g, "\\$&")
    .replace(/[\n\r]/g, (newline) => encodeURIComponent(newline));
  return /^$|[\s()]/.test(escaped) ? `<${escaped}>` : escaped;
}

export function escapeTitle(title: string): string {
  return onOneLine(title.replace(/["\\]/g, "\\$&"));
}

/** Each search begins where a run of blanks does: from each blank of a long run on, it would take minutes. */
export function onOneLine(text: string): string {
  return text.replace(/(?<!\s)\s*[\n\v]\s*/g, " ");
}

/** Makes a text safe between HTML tags and in their attributes. */
export function escapeHtml(text: string): string {
  return text
    .replaceAll("&", "&amp;")
    .replaceAll("<", "&lt;")
    .replaceAll(">", "&gt;")
    .replaceAll('"', "&quot;");
}
