import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "@tanstack/react-router";
import type { Canvas } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { canvasTypeNoun } from "@/client/core/canvas/canvas-type";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import { capitalize } from "@/client/core/format/words";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";

interface DeleteCanvasOptions {
  /** Where people look for others of the kind once the page of this one is gone. */
  readonly listPage: "/library" | "/agents";
  readonly onDelete?: (() => void) | undefined;
}

/** Deletes a canvas after asking, and leaves its page first. */
export function useDeleteCanvas(canvas: Canvas, { listPage, onDelete }: DeleteCanvasOptions) {
  const queryClient = useQueryClient();
  const router = useRouter();
  const { showAlert, showDestructiveAlert } = useAlert();
  const { mutateAsync } = useApiMutation("delete", "/canvas/{canvas_id}");
  const noun = canvasTypeNoun(canvas);

  const isOpen = () => {
    const params: Readonly<Record<string, string>> = router.state.matches.at(-1)?.params ?? {};
    return [params.canvasId, params.workflowId, params.agentId].includes(canvas.id);
  };
  const deleteCanvas = async () => {
    try {
      await mutateAsync({ params: { path: { canvas_id: canvas.id } } });
      // On a busy machine the next page takes its time.
      toastSuccess(`${capitalize(noun)} deleted`);
      if (isOpen()) await router.navigate({ to: listPage });
      syncCanvasCaches(queryClient, canvas, undefined);
      onDelete?.();
    } catch (error) {
      showErrorToast(error);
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
    await showDestructiveAlert(title, {
      description: "This action cannot be undone.",
      onConfirm: deleteCanvas,
    });
  };
}
