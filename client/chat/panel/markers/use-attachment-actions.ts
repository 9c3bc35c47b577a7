/*
 * Gives a view the state and handlers for downloading an attachment's file and for removing the
 * attachment. The view opens the confirmation through the returned setter, and `handleDelete`
 * closes it again whatever the outcome. A removal reaches the callback, the cache and the success
 * toast only after the service has accepted it; a failure ends in an error toast.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { useApiMutation } from "@/client/core/api/queries";
import {
  canvasAttachmentsQueryOptions,
  removeCachedCanvasAttachment,
} from "@/client/core/queries/canvas-attachments";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { downloadFile } from "@/client/previews/files/download-file";

interface AttachmentActionsOptions {
  readonly canvasId: string;
  readonly attachmentId: string;
  readonly fileId: string | undefined;
  readonly filename: string | undefined;
  /** Called once the attachment is gone, to close the view that shows it. */
  readonly onDeleteSuccess?: () => void;
}

/** Saves the file of a canvas's attachment, and takes the attachment off the canvas once that was confirmed. */
export function useAttachmentActions({
  canvasId,
  attachmentId,
  fileId,
  filename,
  onDeleteSuccess,
}: AttachmentActionsOptions) {
  const queryClient = useQueryClient();
  const [isConfirmDeleteOpen, setIsConfirmDeleteOpen] = useState(false);
  const removal = useApiMutation("delete", "/canvas/{canvas_id}/attachments/{canvas_attachment_id}");

  const handleDownload = async () => {
    // Without an id, or with a missing or empty name, the call does nothing and reports nothing.
    if (fileId && filename) await downloadFile({ id: fileId, filename });
  };

  const handleDelete = async () => {
    const path = { canvas_id: canvasId, canvas_attachment_id: attachmentId };
    try {
      // `mutateAsync` rejects on failure, which is what keeps the steps after the `try` from
      // running for a refused removal.
      await removal.mutateAsync({ params: { path } });
    } catch (error) {
      showErrorToast(error, "Failed to remove attachment from canvas");
      return;
    } finally {
      // Runs after the `return` in the `catch` too, so the dialog closes on failure as well.
      setIsConfirmDeleteOpen(false);
    }
    // Comes before the cache changes, so the view is told to close while its attachment is still
    // cached.
    onDeleteSuccess?.();
    removeCachedCanvasAttachment(queryClient, canvasId, attachmentId);
    // The wait covers the refetch of attachment lists in use, so the toast appears after it.
    await queryClient.invalidateQueries(canvasAttachmentsQueryOptions(canvasId));
    showSuccessToast("Removed from canvas");
  };

  return {
    isConfirmDeleteOpen,
    setIsConfirmDeleteOpen,
    isDeleting: removal.isPending,
    handleDownload,
    handleDelete,
  };
}
