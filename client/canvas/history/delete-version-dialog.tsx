/*
 * Asks for confirmation before a version is deleted, and is open as long as it is given a version.
 * Confirming hands that version to the caller, who does the deleting. The dialog remembers what
 * was confirmed, so that closing after a deletion moves the focus elsewhere than closing after a
 * cancel.
 */
import { useState } from "react";
import type { CanvasHistoryEntry } from "@/api/types";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import { useLastShown } from "@/client/kit/overlays/use-last-shown";

interface DeleteVersionDialogProps {
  /** The dialog is open while there is one. */
  readonly version: CanvasHistoryEntry | null;
  readonly onCancel: () => void;
  readonly onDelete: (version: CanvasHistoryEntry) => void;
  /** The element that gets the focus once the version's row is gone. */
  readonly findNextFocus: () => HTMLElement | null;
}

export function DeleteVersionDialog({
  version,
  onCancel,
  onDelete,
  findNextFocus,
}: DeleteVersionDialogProps) {
  // Compared with the version on show by identity: a confirmation for an earlier version doesn't
  // redirect the focus when a later dialog is cancelled.
  const [confirmed, setConfirmed] = useState<CanvasHistoryEntry>();
  const shown = useLastShown(version);
  return (
    <ConfirmDialog
      open={version !== null}
      onOpenChange={(isOpen) => !isOpen && onCancel()}
      finalFocus={confirmed && confirmed === shown ? () => findNextFocus() ?? true : undefined}
      title={`Delete version ${shown?.version}?`}
      description="This action cannot be undone. This version will be permanently deleted."
      confirmLabel="Delete"
      variant="destructive"
      analyticsId="confirm-delete-version"
      analyticsCategory="version-history"
      onConfirm={() => {
        // There may be no version any more while the dialog closes.
        if (!version) return;
        setConfirmed(version);
        onDelete(version);
      }}
    />
  );
}
