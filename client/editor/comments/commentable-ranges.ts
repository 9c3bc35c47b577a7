import type { Node } from "@tiptap/pm/model";
import { isCitationHref } from "@/client/core/links/citations";
import { parseWikiClaimHref } from "@/client/editor/links/wiki-claim-links";

/** A stretch of text that can carry a comment. */
export interface CommentableRange {
  readonly from: number;
  readonly to: number;
}

/** The text between two positions that can be commented on: no references, and no blanks alone. */
export function getCommentableRanges(doc: Node, from: number, to: number): CommentableRange[] {
  const ranges: CommentableRange[] = [];
  if (from >= to) return ranges;
  doc.nodesBetween(from, to, (node, position) => {
    if (!node.isText || isReference(node)) return;
    const start = Math.max(from, position);
    const end = Math.min(to, position + node.nodeSize);
    const previous = ranges.at(-1);
    if (previous?.to === start) ranges[ranges.length - 1] = { from: previous.from, to: end };
    else ranges.push({ from: start, to: end });
  });
  return ranges.filter((range) => doc.textBetween(range.from, range.to).trim() !== "");
}

function isReference({ marks }: Node): boolean {
  const href: unknown = marks.find(({ type }) => type.name === "link")?.attrs.href;
  return typeof href === "string" && (isCitationHref(href) || parseWikiClaimHref(href) !== undefined);
}
