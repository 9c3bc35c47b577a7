/*
 * Stands between a dialog and its onOpenChange. Opening passes straight through, and so does
 * closing, unless the content has reported unsaved changes.
 */
import { useState } from "react";
import { useAlert } from "@/client/kit/overlays/global-alert";

/** Asks before a dialog closes that holds something unsaved. */
export function useUnsavedChangesGuard(onOpenChange: (open: boolean) => void) {
  const [hasUnsavedChanges, setHasUnsavedChanges] = useState(false);
  const { showDestructiveAlert } = useAlert();

  const handleOpenChange = async (open: boolean) => {
    if (open || !hasUnsavedChanges) return onOpenChange(open);
    const isConfirmed = await showDestructiveAlert("Discard your changes?", {
      description: "Nobody has been given or has lost access yet.",
      confirmLabel: "Discard",
    });
    // A refusal calls nothing, so the caller's open state stays true and the dialog remains.
    if (isConfirmed) onOpenChange(false);
  };
  return { setHasUnsavedChanges, onOpenChange: (open: boolean) => void handleOpenChange(open) };
}
