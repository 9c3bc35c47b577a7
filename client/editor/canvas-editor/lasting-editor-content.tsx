import { PureEditorContent } from "@tiptap/react";
import { PageViewContext } from "@/client/core/ui/page-view";

/** The place of an editor's document. Behind another tab the document stays where it is. Draws a `div`. */
export class LastingEditorContent extends PureEditorContent {
  static override contextType = PageViewContext;
  declare context: React.ContextType<typeof PageViewContext>;

  override componentWillUnmount(): void {
    if (this.context.isInView()) super.componentWillUnmount();
  }
}
