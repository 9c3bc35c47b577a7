import type { Editor } from "@tiptap/core";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { FollowedNode } from "@/client/editor/extensions/followed-node";
import { mayChange, writeField } from "@/client/editor/menus/fields/field-menu";
import type { ChannelsTriggersFieldAttributes } from "@/shared/document/schema/action-items/field-nodes";

/** The field whose triggers are being set: a window has one dialog for them. */
let field: FollowedNode | undefined;

/** Lets people set what starts a proposed automation. The field at the position takes what they leave there. */
export function openTriggerDialog(editor: Editor, position: number): void {
  const node = editor.state.doc.nodeAt(position);
  if (!node || !mayChange(editor, node)) return;
  const { canvas, api } = getEditorCanvasApi(editor) ?? {};
  if (!canvas || !api?.openAgentTriggerDialog) {
    console.warn("openAgentTriggerDialog not configured in editor storage");
    return;
  }
  field?.end();
  const followed = new FollowedNode(editor, position);
  field = followed;
  const { channels, triggers } = node.attrs as ChannelsTriggersFieldAttributes;
  api.openAgentTriggerDialog({
    value: { channels, triggers },
    onChange(value) {
      if (!editor.isDestroyed) writeField({ editor, findField: () => followed.find() }, { ...value });
      followed.end();
    },
    canvasId: canvas.id,
  });
}
