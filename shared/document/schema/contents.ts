import type { Node } from "@tiptap/pm/model";
import { headingsWithText } from "./headings";

/** A heading of a document as its table of contents lists it. */
export interface ContentsItem {
  readonly id: string;
  /** The depth of the heading in the list, counted from 1. */
  readonly level: number;
  readonly itemIndex: number;
  readonly textContent: string;
}

/** The table of contents of a document. Levels follow the headings' order, so that none is skipped. */
export function contentsItems(document: Node): ContentsItem[] {
  const items: (ContentsItem & { readonly headingLevel: number })[] = [];
  for (const { node } of headingsWithText(document)) {
    const headingLevel: number = node.attrs.level;
    const previous = items.at(-1);
    items.push({
      id: node.attrs["data-toc-id"] ?? "",
      level: previous ? followingLevel(items, headingLevel) : headingLevel === 1 ? 1 : 2,
      itemIndex: items.length + 1,
      textContent: node.textContent,
      headingLevel,
    });
  }
  return items;
}

function followingLevel(
  items: readonly { readonly level: number; readonly headingLevel: number }[],
  headingLevel: number,
): number {
  const previous = items.at(-1);
  if (!previous) return 1;
  if (headingLevel > previous.headingLevel) return previous.level + 1;
  if (headingLevel === previous.headingLevel) return previous.level;
  return items.findLast((item) => item.headingLevel <= headingLevel)?.level ?? 1;
}
