import { Extension } from "@tiptap/core";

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
