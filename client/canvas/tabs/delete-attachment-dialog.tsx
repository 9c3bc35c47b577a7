/*
 * Words the kit's confirm dialog for deleting an attachment, while the caller keeps the open state
 * and does the deleting.
 */
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";

interface DeleteAttachmentDialogProps {
  /**
   * Stands in the title inside a posthog-sensitive span; keep that class when the markup changes.
   */
  readonly label: string;
  readonly isConfirmDeleteOpen: boolean;
  readonly setIsConfirmDeleteOpen: (isOpen: boolean) => void;
  /**
   * Disables the confirm button while a deletion runs, so that a second click can't start another.
   */
  readonly isDeleting: boolean;
  readonly onDelete: () => void;
}

/** Asks before something is taken off its canvas. */
export function DeleteAttachmentDialog({
  label,
  isConfirmDeleteOpen,
  setIsConfirmDeleteOpen,
  isDeleting,
  onDelete,
}: DeleteAttachmentDialogProps) {
  return (
    <ConfirmDialog
      open={isConfirmDeleteOpen}
      onOpenChange={setIsConfirmDeleteOpen}
      title={
        <>
          Delete <span className="posthog-sensitive">{label}</span>?
        </>
      }
      description="This action cannot be undone."
      confirmLabel="Delete"
      variant="destructive"
      staysOpen
      isConfirmDisabled={isDeleting}
      analyticsId="delete-attachment"
      analyticsCategory="delete-attachment-dialog"
      onConfirm={onDelete}
    />
  );
}
