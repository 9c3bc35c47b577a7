import { Extension } from "@tiptap/core";
import { Plugin } from "@tiptap/pm/state";

const LONG_BLOCKS = 100;

/** Marks a document of many blocks. Were it told by their places in a style rule, each new line would restyle them all. */
export const longDocument = Extension.create({
  name: "longDocument",
  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        attributes: ({ doc }): Record<string, string> =>
          doc.childCount > LONG_BLOCKS ? { class: "long-document" } : {},
      },
    }),
  ],
});
