import type { Editor } from "@tiptap/core";
import type { Plugin } from "@tiptap/pm/state";
import { PureEditorContent } from "@tiptap/react";

/**
 * The place of an editor's document, keyed by the editor. Behind another tab the document stays where it is. Draws a
 * `div`.
 */
export class LastingEditorContent extends PureEditorContent {
  override init(): void {
    const { editor } = this.props;
    const place: HTMLElement | null = this.editorContentRef.current;
    if (!editor || !place || place.hasChildNodes()) return;
    // Drawn in the page, the document would have the whole page laid out before it is complete.
    const mark = document.createComment("");
    place.replaceWith(mark);
    withoutNewPlugins(editor, () => super.init());
    mark.replaceWith(place);
  }

  /** Does nothing: the library would draw the whole document once more, for an editor that ends or comes back. */
  override componentWillUnmount(): void {}
}

/**
 * Adds the library's event listeners as properties of the view instead of a plugin: with one more plugin all would
 * begin anew, and a shared document be read and drawn once more.
 */
function withoutNewPlugins(editor: Editor, run: () => void): void {
  editor.registerPlugin = ({ props: { handleDOMEvents } }: Plugin) => {
    editor.view.setProps({ handleDOMEvents });
    return editor.state;
  };
  run();
  Reflect.deleteProperty(editor, "registerPlugin");
}
