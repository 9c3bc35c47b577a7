import type { Canvas } from "@/api/types";
import { copyCanvasShareLink, copyCanvasText } from "@/client/core/canvas/copy-canvas";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { showErrorToast, showInfoToast } from "@/client/kit/feedback/show-toasts";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/** Puts the address of a canvas on the clipboard, and tells so. */
export function copyCanvasLink(canvas: Canvas): Promise<boolean> {
  return told(copyCanvasShareLink(canvas), "Link copied", "The link could not be copied");
}

/** Puts the text on the clipboard as it stands in the editor. The service may be a few words behind. */
export function copyCanvasMarkdown(canvas: Canvas): Promise<boolean> {
  const editor = currentContentEditors.get(canvas.id);
  const copied =
    editor && !editor.isDestroyed
      ? navigator.clipboard.writeText(getEditorMarkdown(editor))
      : copyCanvasText(canvas);
  return told(copied, "Text copied", "The text could not be copied");
}

async function told(copied: Promise<void>, success: string, failure: string): Promise<boolean> {
  try {
    await copied;
    showInfoToast(success);
    return true;
  } catch (error) {
    showErrorToast(error, failure);
    return false;
  }
}
