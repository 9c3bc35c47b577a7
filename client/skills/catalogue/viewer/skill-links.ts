import type { Node } from "@tiptap/pm/model";
import { Transform } from "@tiptap/pm/transform";
import { decodeSegment } from "@/client/core/links/link-address";

const ABSOLUTE = /^([#/]|[a-z][a-z0-9+.-]*:)/i;

/** The file of a skill that a link in another one leads to; nothing for links that lead elsewhere. */
export function resolveSkillRelativeLink(address: string, filePath: string): string | undefined {
  if (ABSOLUTE.test(address)) return undefined;
  const place = decodeSegment(address.replace(/[?#].*$/s, ""));
  if (place === undefined) return undefined;
  const parts = filePath.split("/").slice(0, -1);
  for (const part of place.split("/")) {
    if (part === "..") {
      if (parts.pop() === undefined) return undefined;
    } else if (part && part !== ".") {
      parts.push(part);
    }
  }
  return parts.join("/") || undefined;
}

/** The same document with other addresses. Links for which there is none keep theirs. */
export function rewriteLinkMarks(document: Node, addressFor: (address: string) => string | undefined): Node {
  const change = new Transform(document);
  document.descendants((node, position) => {
    for (const mark of node.marks) {
      const { href } = mark.attrs;
      const address = mark.type.name === "link" && typeof href === "string" ? addressFor(href) : undefined;
      if (address === undefined) continue;
      const link = mark.type.create({ ...mark.attrs, href: address });
      change.addMark(position, position + node.nodeSize, link);
    }
  });
  return change.doc;
}
