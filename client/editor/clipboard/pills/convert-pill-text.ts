import type { Editor, Range } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import { PILL_TEXT, readPillSelection } from "@/shared/document/markdown/pills";
import { pillType } from "./pill-types";

const PILL_TEXTS = new RegExp(PILL_TEXT, "g");

/** Makes pills of those that stand in the document as text; nothing when there are none. Code stays code. */
export function convertPillText(
  document: Node,
  transaction: Transaction,
  editor: Editor,
  { from, to }: Range = { from: 0, to: document.content.size },
): Transaction | null {
  const pill = editor.schema.nodes.zr_resource_pill;
  if (!pill) return null;
  const found: (Range & { node: Node })[] = [];
  document.nodesBetween(from, to, (node, position, parent) => {
    if (!node.text?.includes("}}") || parent?.type.spec.code) return;
    if (node.marks.some(({ type }) => type.name === "code")) return;
    for (const { 0: text, 1: resourceType = "", 2: keys, index } of node.text.matchAll(PILL_TEXTS)) {
      if (!pillType(resourceType)) continue;
      const start = position + index;
      const selectedOptions = readPillSelection(keys);
      found.push({
        from: start,
        to: start + text.length,
        node: pill.create({ resourceType, selectedOptions }, null, node.marks),
      });
    }
  });
  // From the last to the first, so that the places before stay right.
  for (const { from, to, node } of found.reverse()) transaction.replaceWith(from, to, node);
  return found.length > 0 ? transaction : null;
}
