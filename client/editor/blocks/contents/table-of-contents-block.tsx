import "./table-of-contents.css";
import { NodeViewWrapper, type ReactNodeViewProps, ReactNodeViewRenderer } from "@tiptap/react";
import { tableOfContentsNode } from "@/shared/document/schema/table-of-contents";
import { TableOfContents } from "./table-of-contents";

declare module "@tiptap/core" {
  interface Commands<ReturnType> {
    tableOfContentsNode: {
      /** Puts the list of the document's headings at the selection. */
      insertTableOfContents: () => ReturnType;
    };
  }
}

/** The table of contents as a block of the document itself. */
export const tableOfContentsBlock = tableOfContentsNode.extend({
  addCommands() {
    return {
      insertTableOfContents:
        () =>
        ({ commands }) =>
          commands.insertContent({ type: this.name }),
    };
  },
  addNodeView: () => ReactNodeViewRenderer(TableOfContentsView),
});

function TableOfContentsView({ editor }: ReactNodeViewProps) {
  return (
    <NodeViewWrapper contentEditable={false} data-type="table-of-content">
      <TableOfContents editor={editor} />
    </NodeViewWrapper>
  );
}
