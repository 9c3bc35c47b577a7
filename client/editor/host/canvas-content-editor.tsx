/*
 * Wraps CanvasEditor with the extensions for a canvas's text and with the setter that makes its
 * editor known as the current one. The outer component only chooses a key; the inner one holds the
 * extensions.
 */
import { useState } from "react";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { CanvasEditor, type CanvasEditorProps } from "./canvas-editor";
import { currentContentEditors } from "./current-editors";

export interface CanvasContentEditorProps
  extends Omit<
    CanvasEditorProps,
    "extensions" | "editorMenus" | "isActionItemsEditor" | "hasVisibleContent" | "onSetCurrentEditor"
  > {
  /** Comments on the selected text. */
  readonly onComment?: (() => void) | undefined;
}

/** The editor of a canvas's text. */
export function CanvasContentEditor(props: CanvasContentEditorProps) {
  const { canvas_user_mentions, canvas_audience_mentions } = props.editorFeatures;
  return (
    <ContentEditor key={`content-mentions-${canvas_user_mentions}-${canvas_audience_mentions}`} {...props} />
  );
}

function ContentEditor({ onComment, ...props }: CanvasContentEditorProps) {
  const { markdownEngine } = props;
  // Built once for each mounted component, so rendering again keeps the same extensions. A change
  // of either mention flag changes the key above, which mounts a new component and builds them
  // anew.
  const [extensions] = useState(() =>
    createCanvasEditorExtensions({ markdownEngine, disableUndoRedo: true, allowTableHeaderCells: true }),
  );
  return <CanvasEditor {...props} extensions={extensions} onSetCurrentEditor={currentContentEditors.set} />;
}
