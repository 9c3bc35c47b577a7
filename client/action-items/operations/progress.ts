import type { Editor } from "@tiptap/core";
import { findActionItemNodeById } from "@/client/action-items/node/find-action-item";
import { isSameValue } from "@/shared/action-items/record/same-value";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";

/** Tells everybody who has the card open what is being done with it. */
export function showProgress(editor: Editor, actionItemId: string, text: string): void {
  setLoadingText(editor, actionItemId, text);
}

export function clearProgress(editor: Editor, actionItemId: string): void {
  setLoadingText(editor, actionItemId, null);
}

/**
 * The card stays busy until it shows what has become of the change. That comes with a new copy of the item, which most
 * often takes the progress along.
 */
export function clearProgressOnceChanged(
  editor: Editor,
  actionItemId: string,
  before: unknown,
  onChanged: () => void,
): void {
  const check = () => {
    const node = editor.isDestroyed ? undefined : findActionItemNodeById(editor, actionItemId)?.node;
    if (node?.attrs.loadingText && isSameValue(node.attrs.actionItem, before)) return;
    editor.off("update", check);
    if (node?.attrs.loadingText) clearProgress(editor, actionItemId);
    onChanged();
  };
  editor.on("update", check);
  check();
}

function setLoadingText(editor: Editor, actionItemId: string, loadingText: string | null): void {
  const found = editor.isDestroyed ? undefined : findActionItemNodeById(editor, actionItemId);
  if (!found || found.node.attrs.loadingText === loadingText) return;
  const { tr } = editor.state;
  tr.setNodeAttribute(found.pos - 1, "loadingText", loadingText);
  editor.view.dispatch(tr.setMeta(actionItemAttrChangeMeta, true).setMeta("addToHistory", false));
}
