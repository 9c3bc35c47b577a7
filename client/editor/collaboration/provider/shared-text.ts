import { Collaboration } from "@tiptap/extension-collaboration";

/**
 * Binds an editor to a shared document, and tells of what the editor can't show. What arrives is checked as it is drawn:
 * the framework's own check goes through the whole document each time.
 */
export const sharedText = Collaboration.extend({
  addProseMirrorPlugins() {
    const { editor, storage, options } = this;
    const disableCollaboration = () => {
      storage.isDisabled = true;
      options.document?.destroy();
    };
    options.ySyncOptions = {
      onInvalidContent: (error) => editor.emit("contentError", { error, editor, disableCollaboration }),
    };
    return this.parent?.() ?? [];
  },
});
