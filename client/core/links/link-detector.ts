import { LinkifyIt } from "linkify-it";

/** Finds web and mail addresses in plain texts, with or without a scheme. One for the whole page. */
export const linkDetector = new LinkifyIt();

/** Whether a part of the text belongs to an address. */
export function isInsideDetectedLink(text: string, start: number, end: number): boolean {
  const links = linkDetector.match(text) ?? [];
  return links.some((link) => link.index <= start && link.lastIndex >= end);
}
