import { Extension } from "@tiptap/core";
import { TextSelection } from "@tiptap/pm/state";
import { actionItem } from "@/shared/document/schema/action-items/action-item";
import { markdownField, textField } from "@/shared/document/schema/action-items/field-nodes";

interface SelectAllInNodeOptions {
  /** Nodes in which "select all" takes only their own content. */
  readonly nodeNames: readonly string[];
}

/** Selects one field of a card, ready to be written anew; elsewhere in a card all of it, to be copied. */
export const selectAllInNode = Extension.create<SelectAllInNodeOptions>({
  name: "selectAllInNode",
  addOptions: () => ({ nodeNames: [textField.name, markdownField.name, actionItem.name] }),
  addKeyboardShortcuts() {
    return {
      "Mod-a": () => {
        const { state, view } = this.editor;
        const { $from } = state.selection;
        for (let depth = $from.depth; depth > 0; depth--) {
          if (!this.options.nodeNames.includes($from.node(depth).type.name)) continue;
          const [start, end] = [$from.start(depth), $from.end(depth)];
          // Its first and last letters may lie several blocks deep.
          const selection = TextSelection.between(state.doc.resolve(start), state.doc.resolve(end));
          view.dispatch(state.tr.setSelection(selection));
          return true;
        }
        return false;
      },
    };
  },
});
