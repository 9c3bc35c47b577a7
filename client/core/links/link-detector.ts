import { LinkifyIt, type Match } from "linkify-it";

/** One for the whole page: addresses with a scheme, bare host names and mail addresses. */
const detector = new LinkifyIt({ fuzzyLink: true });

/** These endings are countries' zones too, but a bare "README.md" is a file. */
const FILE_NAME = /^[^/]+\.(?:md|pl|py|rs|sh)$/i;

/** The web and mail addresses in a plain text, from left to right. */
export function detectLinks(text: string): Match[] {
  const links = detector.match(text) ?? [];
  return links.filter((link) => link.schema !== "" || !FILE_NAME.test(link.text));
}

/** Whether a part of the text belongs to an address. */
export function isInsideDetectedLink(text: string, start: number, end: number): boolean {
  return detectLinks(text).some((link) => link.index <= start && link.lastIndex >= end);
}
