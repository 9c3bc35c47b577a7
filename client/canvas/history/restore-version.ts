import type { CanvasHistoryEntry } from "@/api/types";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

const FAILURE = "Failed to restore version";

/** Lets the canvas's text read as it did then, for everybody who has it open. Tells whether it does. */
export function restoreVersion(canvasId: string, { content_yjs_data: state }: CanvasHistoryEntry): boolean {
  try {
    const editor = currentContentEditors.get(canvasId);
    if (!state || !editor?.commands.restoreDocument(state)) {
      throw new Error("No editor takes the version's text");
    }
    return true;
  } catch (error) {
    appBridge.logger.error(FAILURE, { error });
    showErrorToast(FAILURE);
    return false;
  }
}
