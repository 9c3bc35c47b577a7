import { useState } from "react";
import type { CanvasAttachment } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Spinner } from "@/client/kit/feedback/spinner";
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from "@/client/kit/overlays/alert-dialog";
import type { RestoreSelection } from "./revisions";

interface RestoreVersionDialogProps {
  readonly canvasId: string;
  readonly attachmentId: string;
  /** The dialog is open while there is one. */
  readonly selection: RestoreSelection | null;
  readonly onOpenChange: (isOpen: boolean) => void;
  readonly onRestored: (attachment: CanvasAttachment) => Promise<unknown>;
}

/** Asks before an older version becomes the current one. */
export function RestoreVersionDialog({
  canvasId,
  attachmentId,
  selection,
  onOpenChange,
  onRestored,
}: RestoreVersionDialogProps) {
  const [isRestoring, setIsRestoring] = useState(false);
  const { mutateAsync } = useApiMutation(
    "post",
    "/canvas/{canvas_id}/attachments/{canvas_attachment_id}/versions/{revision_id}/restore",
  );
  // It keeps its words while it fades out.
  const [shown, setShown] = useState(selection);
  if (selection && selection !== shown) setShown(selection);
  const version = shown?.revision.version;

  const restore = async () => {
    if (!selection) return;
    const { revision, expectedVersion } = selection;
    const path = { canvas_id: canvasId, canvas_attachment_id: attachmentId, revision_id: revision.id };
    setIsRestoring(true);
    try {
      const { data } = await mutateAsync({ params: { path }, body: { expected_version: expectedVersion } });
      await onRestored(data);
      showSuccessToast(`Version ${revision.version} restored`);
    } catch (error) {
      showErrorToast(error, "Failed to restore version");
    }
    setIsRestoring(false);
    onOpenChange(false);
  };
  return (
    <AlertDialog open={selection !== null} onOpenChange={(isOpen) => !isRestoring && onOpenChange(isOpen)}>
      <AlertDialogContent>
        <AlertDialogHeader>
          <AlertDialogTitle>Restore version {version}?</AlertDialogTitle>
          <AlertDialogDescription>
            This makes a copy of version {version} the new current version. The versions in between will
            remain in history.
          </AlertDialogDescription>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <AlertDialogCancel disabled={isRestoring}>Cancel</AlertDialogCancel>
          <AlertDialogAction
            disabled={isRestoring}
            analyticsId="confirm-restore-canvas-attachment-version"
            analyticsCategory="canvas-attachment-version-history"
            onClick={(event) => {
              // It closes with the service's answer.
              event.preventDefault();
              void restore();
            }}
          >
            {isRestoring && <Spinner aria-label={undefined} className="text-current" />}
            Restore
          </AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
