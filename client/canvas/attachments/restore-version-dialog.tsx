/*
 * Confirms and carries out the restore of one version. The parent's selection opens the dialog;
 * confirming posts the request, waits for the parent to take in the result, and then asks the
 * parent to close. Success and failure both end in a toast and a request to close.
 */
import { useState } from "react";
import type { CanvasAttachment } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Spinner } from "@/client/kit/feedback/spinner";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import { useLastShown } from "@/client/kit/overlays/use-last-shown";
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
  // Covers onRestored as well as the request, so the dialog stays locked until the parent is done
  // too.
  const [isRestoring, setIsRestoring] = useState(false);
  const { mutateAsync } = useApiMutation(
    "post",
    "/canvas/{canvas_id}/attachments/{canvas_attachment_id}/versions/{revision_id}/restore",
  );
  // Title and description still need a number once the selection has turned null. Read straight
  // from the selection, it would make them say "version undefined" while the dialog closes.
  const version = useLastShown(selection)?.revision.version;

  const restore = async () => {
    if (!selection) return;
    const { revision, expectedVersion } = selection;
    const path = { canvas_id: canvasId, canvas_attachment_id: attachmentId, revision_id: revision.id };
    setIsRestoring(true);
    try {
      // The body says which version was current when the choice was made: picking version 3 while
      // 7 is current sends the id of version 3 and an expected_version of 7.
      const { data } = await mutateAsync({ params: { path }, body: { expected_version: expectedVersion } });
      await onRestored(data);
      showSuccessToast(`Version ${revision.version} restored`);
    } catch (error) {
      showErrorToast(error, "Failed to restore version");
    }
    // Reached after success and failure alike, since the catch above doesn't rethrow.
    setIsRestoring(false);
    onOpenChange(false);
  };
  return (
    <ConfirmDialog
      open={selection !== null}
      onOpenChange={onOpenChange}
      title={`Restore version ${version}?`}
      description={`This makes a copy of version ${version} the new current version. The versions in between will remain in history.`}
      confirmLabel={
        <>
          {isRestoring && <Spinner aria-label={undefined} className="text-current" />}
          Restore
        </>
      }
      staysOpen
      isLocked={isRestoring}
      analyticsId="confirm-restore-canvas-attachment-version"
      analyticsCategory="canvas-attachment-version-history"
      onConfirm={restore}
    />
  );
}
