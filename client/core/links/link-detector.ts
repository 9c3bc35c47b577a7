import { LinkifyIt, type Match } from "linkify-it";

/** One for the whole page: addresses with a scheme, bare host names and mail addresses. */
const detector = new LinkifyIt({ fuzzyLink: true });

/** These endings are countries' zones too, but a bare "README.md" is a file. */
const FILE_NAME = /^[^/]+\.(?:md|pl|py|rs|sh)$/i;

/** Every address has one of these. Most texts have none, and the detector's own patterns are costly to set up. */
const SIGN_OF_ADDRESS = /[.:@]\S|\/\//;

/** The web and mail addresses in a plain text, from left to right. */
export function detectLinks(text: string): Match[] {
  if (!SIGN_OF_ADDRESS.test(text)) return [];
  const links = detector.match(text) ?? [];
  return links.filter((link) => link.schema !== "" || !FILE_NAME.test(link.text));
}

/** Whether a part of the text belongs to an address. */
export function isInsideDetectedLink(text: string, start: number, end: number): boolean {
  return detectLinks(text).some((link) => link.index <= start && link.lastIndex >= end);
}
