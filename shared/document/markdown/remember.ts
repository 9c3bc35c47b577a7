import type { Node } from "@tiptap/pm/model";

/**
 * Writes each node once. Nodes never change, so a report of a long document only writes the blocks that somebody
 * edited since the last one.
 */
export function rememberTexts(write: (node: Node) => string): (node: Node) => string {
  const texts = new WeakMap<Node, string>();
  return (node) => {
    const known = texts.get(node);
    if (known !== undefined) return known;
    const text = write(node);
    texts.set(node, text);
    return text;
  };
}
