/*
 * Hides the top-level action items whose id differs from the one in the options, by giving their
 * nodes a CSS class through decorations. The document itself isn't changed, and the set is built
 * from the current document, so no positions have to be carried over from an earlier one.
 */
import { Extension } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";

/** Shows one action item of a document of many. */
export const inlineActionItemViewFilter = Extension.create<{ readonly actionItemId: string }>({
  name: "inlineActionItemViewFilter",
  addOptions: () => ({ actionItemId: "" }),
  addProseMirrorPlugins() {
    const { actionItemId } = this.options;
    return [
      new Plugin({
        key: new PluginKey("inlineActionItemViewFilter"),
        props: {
          decorations({ doc }) {
            const others: Decoration[] = [];
            // Action items stand at the top of their document only.
            doc.forEach((node, position) => {
              if (node.type.name !== "zr_action_item" || node.attrs.actionItemId === actionItemId) return;
              // `nodeSize` includes the node's own borders, and a node decoration must span
              // exactly one node: an item at 10 of size 8 gets 10 to 18.
              const end = position + node.nodeSize;
              others.push(Decoration.node(position, end, { class: "zr_action_item_inline_hidden" }));
            });
            return DecorationSet.create(doc, others);
          },
        },
      }),
    ];
  },
});
