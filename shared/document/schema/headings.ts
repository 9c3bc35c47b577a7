import { Extension } from "@tiptap/core";
import { Fragment, type Node } from "@tiptap/pm/model";

/** Gives headings the ids to which links lead. Both attributes carry the same id. */
export const headingAnchors = Extension.create({
  name: "headingAnchors",
  addGlobalAttributes: () => [
    {
      types: ["heading"],
      attributes: {
        id: { default: null, parseHTML: (element) => element.id || null },
        "data-toc-id": { default: null, parseHTML: (element) => element.dataset.tocId || null },
      },
    },
  ],
});

export interface PlacedHeading {
  readonly node: Node;
  readonly position: number;
}

/** The headings of each block, with their places in it. Blocks never change, so a long document is searched once. */
const headingsOfBlocks = new WeakMap<Node, readonly PlacedHeading[]>();

/** The headings with text, in the order in which they stand. */
export function headingsWithText(document: Node): PlacedHeading[] {
  const headings: PlacedHeading[] = [];
  document.forEach((block, offset) => {
    if (block.isTextblock && block.type.name !== "heading") return;
    for (const { node, position } of headingsOfBlock(block)) {
      headings.push({ node, position: position + offset });
    }
  });
  return headings;
}

function headingsOfBlock(block: Node): readonly PlacedHeading[] {
  const known = headingsOfBlocks.get(block);
  if (known) return known;
  const headings: PlacedHeading[] = [];
  const note = (node: Node, position: number) => {
    if (node.type.name === "heading" && node.textContent !== "") headings.push({ node, position });
  };
  note(block, 0);
  block.descendants((node, position) => {
    note(node, position + 1);
    return !node.isTextblock;
  });
  headingsOfBlocks.set(block, headings);
  return headings;
}

interface PlacedAnchor {
  readonly position: number;
  readonly id: string;
}

/** Gives every heading without an anchor of its own one, by the given function. */
export function missingAnchors(document: Node, createId: (heading: Node) => string): PlacedAnchor[] {
  const known = new Set<string>();
  return headingsWithText(document).flatMap(({ node, position }) => {
    const id: string | null = node.attrs["data-toc-id"];
    if (id && !known.has(id)) {
      known.add(id);
      return [];
    }
    return [{ position, id: createId(node) }];
  });
}

/** The document with these anchors. Made at once: a step for each would keep as many documents in memory. */
export function withAnchors(document: Node, anchors: readonly PlacedAnchor[]): Node {
  const ids = new Map(anchors.map(({ position, id }) => [position, id]));
  const place = (block: Node, start: number): Node => {
    const children: Node[] = [];
    block.forEach((child, offset) => {
      const id = ids.get(start + offset);
      if (id) {
        const attributes = { ...child.attrs, id, "data-toc-id": id };
        children.push(child.type.create(attributes, child.content, child.marks));
      } else children.push(child.isTextblock || child.isLeaf ? child : place(child, start + offset + 1));
    });
    const isSame = children.every((child, index) => child === block.child(index));
    return isSame ? block : block.copy(Fragment.from(children));
  };
  return ids.size > 0 ? place(document, 0) : document;
}
