import "./code-blocks.css";
import { CodeBlock } from "@tiptap/extension-code-block";
import { ReactNodeViewRenderer } from "@tiptap/react";
import { CodeBlockView } from "./code-block-view";
import { codeColors } from "./code-colors";

/** Code with its colours, and diagrams as pictures. */
export const codeBlocks = CodeBlock.extend({
  addExtensions: () => [codeColors],
  addNodeView: () => ReactNodeViewRenderer(CodeBlockView),
});
