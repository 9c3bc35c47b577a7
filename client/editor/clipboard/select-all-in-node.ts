import { Extension } from "@tiptap/core";
import { TextSelection } from "@tiptap/pm/state";

interface SelectAllInNodeOptions {
  /** What "everything" ends at, for who works inside it. */
  readonly nodeNames: readonly string[];
}

/** Selects the content of one card where the rest of the document is other cards. */
export const selectAllInNode = Extension.create<SelectAllInNodeOptions>({
  name: "selectAllInNode",
  addOptions: () => ({ nodeNames: ["zr_action_item"] }),
  addKeyboardShortcuts() {
    return {
      "Mod-a": () => {
        const { state, view } = this.editor;
        const { $from } = state.selection;
        for (let depth = $from.depth; depth > 0; depth--) {
          const node = $from.node(depth);
          if (!this.options.nodeNames.includes(node.type.name)) continue;
          const inset = node.isTextblock ? 0 : 1;
          const selection = TextSelection.create(
            state.doc,
            $from.start(depth) + inset,
            $from.end(depth) - inset,
          );
          view.dispatch(state.tr.setSelection(selection));
          return true;
        }
        return false;
      },
    };
  },
});
