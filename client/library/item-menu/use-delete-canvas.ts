/*
 * Returns a function that takes the title of the question and deletes the canvas once the user
 * agrees. Three ways lead on from it: a canvas being recorded is refused, a listed one or an agent
 * template gets its own dialog, and the others get a plain alert. The plain way can still end in
 * the listing dialog, when the service answers that a listing exists. Both ways of deleting finish
 * in the same steps, which tell the success, leave the page, update the caches and call the caller
 * back.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "@tanstack/react-router";
import { createElement } from "react";
import type { Canvas } from "@/api/types";
import { getErrorCode, getErrorData } from "@/client/core/api/api-error";
import { useApiMutation } from "@/client/core/api/queries";
import { canvasTypeNoun } from "@/client/core/canvas/canvas-type";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import { capitalize } from "@/client/core/format/words";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { lateModule } from "@/client/kit/late-module";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { useGlobalDialog } from "@/client/kit/overlays/global-dialog";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";

const DESCRIPTION = "This action cannot be undone.";

/** Only what is offered in the Marketplace needs it. */
const listedDeletion = lateModule(() => import("./delete-listed-canvas"));

interface DeleteCanvasOptions {
  /** Where people look for others of the kind once the page of this one is gone. */
  readonly listPage: "/library" | "/agents";
  /**
   * Called last, after the page was left and the caches were updated.
   */
  readonly onDelete?: (() => void) | undefined;
}

/** Deletes a canvas after asking, and leaves its page first. */
export function useDeleteCanvas(canvas: Canvas, { listPage, onDelete }: DeleteCanvasOptions) {
  const queryClient = useQueryClient();
  const router = useRouter();
  const { showDialog, closeDialog } = useGlobalDialog();
  const { showAlert, showDestructiveAlert } = useAlert();
  const { mutateAsync } = useApiMutation("delete", "/canvas/{canvas_id}");
  const noun = canvasTypeNoun(canvas);

  // Reads the router when called, not when rendered, because the user may have moved to another
  // page while the question was open or the request was running.
  const isOpen = () => {
    const params: Readonly<Record<string, string>> = router.state.matches.at(-1)?.params ?? {};
    // The id may stand under any of three parameter names, depending on the route. With no match
    // the parameters are empty and the answer is false.
    return [params.canvasId, params.workflowId, params.agentId].includes(canvas.id);
  };
  const leaveDeleted = async () => {
    // On a busy machine the next page takes its time.
    toastSuccess(`${capitalize(noun)} deleted`);
    // Whoever is already elsewhere stays there. The wait keeps the caches untouched until the page
    // of the canvas is left.
    if (isOpen()) await router.navigate({ to: listPage });
    syncCanvasCaches(queryClient, canvas, undefined);
    onDelete?.();
  };
  // Takes the canvas as an argument because the caller may have a newer version of it than the
  // hook was given.
  const askWithListing = async (title: string, listed: Canvas) => {
    const { DeleteListedCanvas } = await listedDeletion.load();
    showDialog(
      createElement(DeleteListedCanvas, { canvas: listed, onDeleted: leaveDeleted, onClose: closeDialog }),
      { title, description: DESCRIPTION, showCloseButton: false },
    );
  };
  // The steps after the request run inside the same `try`, so an error in leaving the page is
  // shown as a toast too.
  const deleteCanvas = async (title: string) => {
    try {
      await mutateAsync({ params: { path: { canvas_id: canvas.id } } });
      await leaveDeleted();
    } catch (error) {
      // It was published after this record of it was read.
      if (getErrorCode(error) === "marketplace_listing_exists") {
        // The cast relies on this error code coming with the id of the listed template.
        const { template_canvas_id } = getErrorData(error) as { readonly template_canvas_id: string };
        // A copy with the id filled in gives the dialog the listing that `canvas` doesn't know of
        // yet. The hook's own record stays as it was.
        await askWithListing(title, { ...canvas, published_template_canvas_id: template_canvas_id });
      } else showErrorToast(error);
    }
  };

  return async (title: string) => {
    if (getOngoingRecording()?.canvasId === canvas.id) {
      await showAlert(`${canvas.title || noun} is currently being recorded.`, {
        description: `You can't delete a ${noun} that is currently being recorded. Stop the recording to delete this ${noun}.`,
        confirmLabel: "Close",
      });
      return;
    }
    if (canvas.published_template_canvas_id || canvas.canvas_type === "agent_template") {
      // The dialog's code is loaded on demand, and a failure to load it is shown as a toast.
      await askWithListing(title, canvas).catch(showErrorToast);
      return;
    }
    await showDestructiveAlert(title, { description: DESCRIPTION, onConfirm: () => deleteCanvas(title) });
  };
}
