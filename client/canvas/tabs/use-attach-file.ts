/*
 * Posts a chat's file to the canvas's attachments, updates the query cache and answers the id of
 * the new tab. A failure becomes a toast and the answer undefined, so callers check the answer
 * instead of catching.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useApiMutation } from "@/client/core/api/queries";
import {
  canvasAttachmentsQueryOptions,
  upsertCachedCanvasAttachment,
} from "@/client/core/queries/canvas-attachments";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { PanelItem, PanelTabId } from "./panel-item";
import { attachmentTabId } from "./panel-tab-ids";

/** Puts a file that only a chat holds beside the canvas's text. Answers the tab that shows it from now on. */
export function useAttachFile(canvasId: string) {
  const queryClient = useQueryClient();
  const { mutateAsync, isPending } = useApiMutation("post", "/canvas/{canvas_id}/attachments");

  const attachFile = async (
    file: NonNullable<PanelItem["attachToCanvas"]>,
  ): Promise<PanelTabId | undefined> => {
    // The provenance isn't sent along; it only chooses the words of the error toast.
    const { fileId: file_id, filename: name, provenance } = file;
    try {
      const params = { path: { canvas_id: canvasId } };
      const { data } = await mutateAsync({ params, body: { type: "file", file_id, name } });
      // The cache is given the new attachment before its tab id is answered. The invalidation
      // after it isn't awaited, so the caller doesn't wait for a refetch.
      upsertCachedCanvasAttachment(queryClient, canvasId, data);
      void queryClient.invalidateQueries(canvasAttachmentsQueryOptions(canvasId));
      return attachmentTabId(data.id);
    } catch (error) {
      showErrorToast(error, provenance === "output" ? "Could not add artifact" : "Could not attach source");
      return undefined;
    }
  };
  return { attachFile, isAttaching: isPending };
}
