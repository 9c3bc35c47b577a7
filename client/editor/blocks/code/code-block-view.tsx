/*
 * Shows a code block as editable text or, for the diagram language, as a picture with a toggle.
 * Whether the code is visible follows from two things: the chosen view, and whether somebody who
 * may edit is writing inside the block. The toggle therefore moves the selection along with the
 * view, since a cursor left inside would keep the code open.
 */
import type { Editor } from "@tiptap/core";
import { NodeViewContent, NodeViewWrapper, type ReactNodeViewProps, useEditorState } from "@tiptap/react";
import { useState, useSyncExternalStore } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { cn } from "@/client/kit/cn";
import { CodeCopyButton } from "@/client/kit/code/code-copy-button";
import { DIAGRAM_LANGUAGE } from "./diagram-language";
import { DiagramPicture } from "./diagram-picture";

/** A block of code, or the diagram that its code describes. */
export function CodeBlockView({ node, editor, getPos, selectionInside }: ReactNodeViewProps) {
  const isDiagram = node.attrs.language === DIAGRAM_LANGUAGE;
  const [wasDiagram, setWasDiagram] = useState(isDiagram);
  const [showsPicture, setShowsPicture] = useState(isDiagram);
  // Set during rendering, so that a changed language takes effect before the old view is shown; it
  // also discards the reader's last choice of view.
  if (wasDiagram !== isDiagram) {
    setWasDiagram(isDiagram);
    setShowsPicture(isDiagram);
  }
  // Rights change while a document is open.
  const canEdit = useEditorState({ editor, selector: (current) => current.editor.isEditable });
  // Nobody should type into code that is out of sight.
  const isWriting = useHasFocus(editor) && selectionInside && canEdit;
  const isCodeHidden = showsPicture && !isWriting;

  const toggle = () => {
    setShowsPicture(!showsPicture);
    const position = getPos();
    if (position === undefined || !editor.isEditable) return;
    // For a block at 0 with the code "one", the size is 5: end - 1 is 4, just behind the last
    // letter, and end + 1 is 6, inside a text block that follows.
    const end = position + node.nodeSize;
    // This still holds the view from before the click, so true means that the code is being
    // opened.
    if (showsPicture) editor.commands.focus(end - 1);
    else if (selectionInside) editor.commands.setTextSelection(end + 1);
  };

  return (
    <NodeViewWrapper className={cn("code-block group/code relative", isDiagram && "code-block-diagram")}>
      {isDiagram && (
        <DiagramPicture
          code={node.textContent}
          canEdit={canEdit}
          showsPicture={showsPicture}
          onToggle={toggle}
        />
      )}
      <pre hidden={isCodeHidden}>
        <NodeViewContent<"code"> as="code" style={{ whiteSpace: "pre" }} />
      </pre>
      {!isDiagram && (
        <div contentEditable={false}>
          <CodeCopyButton
            getText={() => node.textContent}
            onCopyError={logCopyError}
            analyticsId="copy-code-block"
            analyticsCategory="canvas-editor"
          />
        </div>
      )}
    </NodeViewWrapper>
  );
}

function logCopyError(error: unknown): void {
  appBridge.logger.error("Error copying code block to clipboard", { error });
}

/** Whether keys go to the document. That is still so while another window is in front. */
function useHasFocus(editor: Editor): boolean {
  return useSyncExternalStore(
    (onChange) => {
      editor.on("focus", onChange).on("blur", onChange);
      return () => editor.off("focus", onChange).off("blur", onChange);
    },
    () => editor.view.hasFocus(),
  );
}
