import type { Command } from "@tiptap/core";
import { Collaboration } from "@tiptap/extension-collaboration";
import { keepView } from "./keep-view";

/**
 * Binds an editor to a shared document, and tells of what the editor can't show. What arrives is checked as it is drawn:
 * the framework's own check goes through the whole document each time.
 */
export const sharedText = Collaboration.extend({
  addCommands() {
    const { undo, redo } = this.parent?.() ?? {};
    return { ...(undo && { undo: inSight(undo) }), ...(redo && { redo: inSight(redo) }) };
  },
  addProseMirrorPlugins() {
    const { editor, storage, options } = this;
    const disableCollaboration = () => {
      storage.isDisabled = true;
      options.document?.destroy();
    };
    options.ySyncOptions = {
      onInvalidContent: (error) => editor.emit("contentError", { error, editor, disableCollaboration }),
    };
    return [keepView(() => editor.view), ...(this.parent?.() ?? [])];
  },
});

/** The framework shows what was undone only to those who have the caret in view already. */
function inSight(change: () => Command): () => Command {
  return () => (props) => {
    const isDone = change()(props);
    const { view } = props.editor;
    if (isDone && props.dispatch) view.dispatch(view.state.tr.scrollIntoView());
    return isDone;
  };
}
