import { LinkifyIt, type Match } from "linkify-it";
import { isFileName } from "./file-name";

/** One for the whole page: addresses with a scheme, bare host names and mail addresses. */
const detector = new LinkifyIt({ fuzzyLink: true });

/** Every address has one of these. Most texts have none, and the detector's own patterns are costly to set up. */
const SIGN_OF_ADDRESS = /[.:@]\S|\/\//;

/** The web and mail addresses in a plain text, from left to right. */
export function detectLinks(text: string): Match[] {
  if (!SIGN_OF_ADDRESS.test(text)) return [];
  const links = detector.match(text) ?? [];
  return links.filter((link) => link.schema !== "" || !isFileName(link.text));
}

/** Whether a part of the text belongs to an address. */
export function isInsideDetectedLink(text: string, start: number, end: number): boolean {
  return detectLinks(text).some((link) => link.index <= start && link.lastIndex >= end);
}
