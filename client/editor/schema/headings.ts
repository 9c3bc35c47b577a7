import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";

/** What links to a heading hold on to. Both attributes carry the same id. */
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

/** Gives every heading without an anchor of its own one, by the given function. */
export function missingAnchors(
  document: Node,
  createId: (heading: Node) => string,
): { readonly position: number; readonly id: string }[] {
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
