/*
 * Climbs from a position through its ancestors to the innermost action item.
 */
import type { Node } from "@tiptap/pm/model";
import { actionItem } from "./action-item";

interface EnclosingItem {
  readonly node: Node;
  readonly position: number;
}

/** The action item in whose card a position lies. */
export function findEnclosingItem(document: Node, position: number): EnclosingItem | undefined {
  const place = document.resolve(position);
  // Stops above depth 0, the document itself, which has no position before it: `before(0)` would
  // throw.
  for (let depth = place.depth; depth > 0; depth--) {
    const node = place.node(depth);
    if (node.type.name === actionItem.name) return { node, position: place.before(depth) };
  }
  return undefined;
}
