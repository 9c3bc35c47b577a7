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

interface DeleteAttachmentDialogProps {
  readonly label: string;
  readonly isConfirmDeleteOpen: boolean;
  readonly setIsConfirmDeleteOpen: (isOpen: boolean) => void;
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
    <AlertDialog open={isConfirmDeleteOpen} onOpenChange={setIsConfirmDeleteOpen}>
      <AlertDialogContent>
        <AlertDialogHeader>
          <AlertDialogTitle className="wrap-anywhere">
            Delete <span className="posthog-sensitive">{label}</span>?
          </AlertDialogTitle>
          <AlertDialogDescription>This action cannot be undone.</AlertDialogDescription>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <AlertDialogCancel>Cancel</AlertDialogCancel>
          <AlertDialogAction
            variant="destructive"
            size="sm"
            disabled={isDeleting}
            analyticsId="delete-attachment"
            analyticsCategory="delete-attachment-dialog"
            onClick={(event) => {
              // It closes with the service's answer.
              event.preventDefault();
              onDelete();
            }}
          >
            Delete
          </AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
