import { useState } from "react";
import type { CanvasHistoryEntry } from "@/api/types";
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

interface DeleteVersionDialogProps {
  /** The dialog is open while there is one. */
  readonly version: CanvasHistoryEntry | null;
  readonly onCancel: () => void;
  readonly onDelete: (version: CanvasHistoryEntry) => void;
  /** Where the keys go on once the version's row is no longer the selected one. */
  readonly findNextFocus: () => HTMLElement | null;
}

export function DeleteVersionDialog({
  version,
  onCancel,
  onDelete,
  findNextFocus,
}: DeleteVersionDialogProps) {
  const [isConfirmed, setIsConfirmed] = useState(false);
  // It keeps its words while it fades out.
  const [shown, setShown] = useState(version);
  if (version && version !== shown) {
    setShown(version);
    setIsConfirmed(false);
  }
  return (
    <AlertDialog open={version !== null} onOpenChange={(isOpen) => !isOpen && onCancel()}>
      <AlertDialogContent finalFocus={isConfirmed ? () => findNextFocus() ?? true : undefined}>
        <AlertDialogHeader>
          <AlertDialogTitle>Delete version {shown?.version}?</AlertDialogTitle>
          <AlertDialogDescription>
            This action cannot be undone. This version will be permanently deleted.
          </AlertDialogDescription>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <AlertDialogCancel>Cancel</AlertDialogCancel>
          <AlertDialogAction
            variant="destructive"
            analyticsId="confirm-delete-version"
            analyticsCategory="version-history"
            onClick={() => {
              setIsConfirmed(true);
              if (version) onDelete(version);
            }}
          >
            Delete
          </AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
