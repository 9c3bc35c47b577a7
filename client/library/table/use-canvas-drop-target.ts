/*
 * Makes a folder a drop target that moves dragged canvases into it. A drop is cut down to the
 * canvases that lie elsewhere, confirmed in an alert and handed to `changeCanvases` with a
 * callback that patches a single canvas. A toast then tells what was moved.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Folder } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { changeCanvases } from "@/client/library/cache/change-canvases";
import { type DragTarget, useDragTarget } from "@/client/library/drags/use-drag-target";
import { takesItems } from "@/client/library/folders/model/takes-items";
import { MOVE_CHANGES_ACCESS } from "@/client/library/folders/model/use-folder-drop-target";
import { type CanvasDragPayload, canvasDrag } from "./canvas-drag";

/** Takes canvases that are dropped on a folder. */
export function useCanvasDropTarget(
  folder: Pick<Folder, "id" | "name" | "current_permission_level">,
): DragTarget {
  const queryClient = useQueryClient();
  const { showConfirmAlert } = useAlert();
  const { mutateAsync } = useApiMutation("patch", "/canvas/{canvas_id}");

  const move = async (payload: CanvasDragPayload) => {
    // Canvases already in this folder are left out; if none remain, the drop ends without a
    // question.
    const moving = payload.filter(({ currentFolderId }) => currentFolderId !== folder.id);
    const [first] = moving;
    if (!first) return;
    const name =
      moving.length === 1
        ? `"${first.canvasTitle || capitalize(entityLabels.canvas)}"`
        : `${moving.length} ${entityLabels.canvases}`;
    const isConfirmed = await showConfirmAlert(`Move ${name} to ${folder.name}?`, {
      confirmLabel: "Move",
      description: MOVE_CHANGES_ACCESS,
    });
    if (!isConfirmed) return;

    // `folder_id` is the folder that a canvas leaves; the target goes only into the request body.
    const canvases = moving.map(({ canvasId, currentFolderId }) => ({
      id: canvasId,
      folder_id: currentFolderId,
    }));
    const moved = await changeCanvases(queryClient, canvases, async ({ id }) => {
      const body = { folder_id: folder.id };
      return (await mutateAsync({ params: { path: { canvas_id: id } }, body })).data;
    });
    if (moved.length === 0) return;
    // The question counts what is to be moved, the toast what came back: of four asked about,
    // three returned make it say 3.
    const what = moving.length === 1 ? name : `${moved.length} ${entityLabels.canvases}`;
    toastInfo(`Moved ${what} to ${folder.name}`);
  };
  // A folder that `takesItems` refuses is closed to drops. The move runs on unawaited, as it waits
  // for the reader's answer.
  return useDragTarget(canvasDrag, (payload) => void move(payload), { isClosed: !takesItems(folder) });
}
