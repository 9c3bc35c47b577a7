import { PureEditorContent } from "@tiptap/react";

/**
 * The place of an editor's document, keyed by the editor. Behind another tab the document stays where it is. Draws a
 * `div`.
 */
export class LastingEditorContent extends PureEditorContent {
  /** It would draw the whole document once more, for an editor that ends with it or comes back to it. */
  override componentWillUnmount(): void {}
}
