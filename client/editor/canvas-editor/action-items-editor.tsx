import type { Editor, Extensions } from "@tiptap/core";
import { useState } from "react";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { CanvasEditor, type CanvasEditorProps } from "./canvas-editor";
import { actionItemsEditorKey, currentActionItemsEditors } from "./current-editors";

export interface ActionItemsEditorProps
  extends Omit<CanvasEditorProps, "extensions" | "autoFocus" | "isActionItemsEditor" | "onSetCurrentEditor"> {
  /** The only item that the document holds. */
  readonly actionItemId?: string | undefined;
  /** How cards are drawn and changed. These count when the editor is created; later ones are ignored. */
  readonly cardExtensions: Extensions;
  /** Proposes a change anew whose form is out of date. */
  readonly recreateDeprecatedActionItem?: (actionItemId: string) => void;
}

/** The editor of the changes that are proposed in a canvas. */
export function ActionItemsEditor({
  actionItemId,
  cardExtensions,
  recreateDeprecatedActionItem,
  ...props
}: ActionItemsEditorProps) {
  const { markdownEngine } = props;
  const [extensions] = useState(() =>
    createActionItemsEditorExtensions({
      markdownEngine,
      disableUndoRedo: true,
      allowTableHeaderCells: true,
      cardExtensions,
      deprecatedActionItemBlockOptions: {
        ...(recreateDeprecatedActionItem && { recreateDeprecatedActionItem }),
      },
    }),
  );
  const register = (canvasId: string, editor: Editor | null) =>
    currentActionItemsEditors.set(actionItemsEditorKey(canvasId, actionItemId), editor);
  return (
    <CanvasEditor {...props} extensions={extensions} isActionItemsEditor onSetCurrentEditor={register} />
  );
}
