/*
 * Gives the menu of a canvas its three actions: copying the link, renaming and deleting. Renaming
 * and deleting first open a dialog or an alert, and the request goes out from the callback handed
 * to it. The hook holds no state of its own; what it shares between the actions is the canvas, its
 * noun and its display name.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useNavigate, useParams } from "@tanstack/react-router";
import type { Canvas } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { canvasTypeNouns } from "@/client/core/canvas/canvas-type";
import { copyCanvasShareLink } from "@/client/core/canvas/copy-canvas";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import { capitalize } from "@/client/core/format/words";
import { showErrorToast, showInfoToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { useGlobalDialog } from "@/client/kit/overlays/global-dialog";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";
import { RenameForm } from "./rename-form";
import { useRenameCanvas } from "./use-rename-canvas";

/** What the menu of a canvas does. Every action tells its own outcome. */
export function useCanvasActions(canvas: Canvas) {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const openCanvasId = useParams({ strict: false, select: ({ canvasId }) => canvasId });
  const { showDialog, closeDialog } = useGlobalDialog();
  const { showAlert, showDestructiveAlert } = useAlert();
  const rename = useRenameCanvas(canvas);
  const remove = useApiMutation("delete", "/canvas/{canvas_id}");
  const params = { path: { canvas_id: canvas.id } };
  const noun = canvasTypeNouns[canvas.canvas_type ?? "default"];
  // `||` makes an empty title fall back to the noun as well, so the questions below don't name
  // nothing. The rename form gets the bare title instead, and so starts empty for an untitled
  // canvas.
  const name = canvas.title || noun;

  const deleteCanvas = async () => {
    await remove.mutateAsync({ params });
    // The page of the canvas is left before the caches change, so it isn't still open when its
    // record goes.
    if (openCanvasId === canvas.id) await navigate({ to: "/home" });
    // `undefined` stands where a rename passes the changed canvas: there is no record left.
    syncCanvasCaches(queryClient, canvas, undefined);
    showSuccessToast(`${capitalize(noun)} deleted`);
  };

  return {
    copyLink: () =>
      copyCanvasShareLink(canvas).then(
        () => showInfoToast("Link copied"),
        (error) => showErrorToast(error, "The link could not be copied"),
      ),
    askForTitle: () =>
      showDialog(
        <RenameForm
          name={canvas.title ?? ""}
          placeholder={`Enter ${noun} name...`}
          analyticsCategory="rename-canvas-dialog"
          onRename={rename}
          onClose={closeDialog}
        />,
        { title: `Rename ${noun}`, description: `Enter a new name for “${name}”.` },
      ),
    askToDelete: () => {
      // Checked at the click, before the question. A canvas that is being recorded gets an
      // explanation and no way to confirm.
      if (getOngoingRecording()?.canvasId === canvas.id) {
        return showAlert(`${name} is currently being recorded.`, {
          description: `You can't delete a ${noun} that is currently being recorded. Stop the recording to delete this ${noun}.`,
          confirmLabel: "Close",
        });
      }
      return showDestructiveAlert(`Delete ${name}?`, {
        description: "This action cannot be undone.",
        // A failed request, navigation or cache update ends up here as one toast. The success
        // toast is the last step of the deletion, so it isn't shown in these cases.
        onConfirm: () => deleteCanvas().catch((error) => showErrorToast(error)),
      });
    },
  };
}
