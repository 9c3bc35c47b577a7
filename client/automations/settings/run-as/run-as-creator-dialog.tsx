/*
 * Asks for confirmation and, on "Yes", runs the save that the caller hands in. The dialog stays
 * locked while that save is pending and closes only when it resolves to true. After a false result
 * it stays open and unlocked, so the same button serves for another try.
 */
import { useState } from "react";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";

interface RunAsCreatorDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** Tells whether the choice was saved. */
  readonly onConfirm: () => Promise<boolean>;
}

/** Asks creators before everyone who can start the automation acts with their rights. */
export function RunAsCreatorDialog({ open, onOpenChange, onConfirm }: RunAsCreatorDialogProps) {
  const [isSaving, setIsSaving] = useState(false);
  const confirm = async () => {
    setIsSaving(true);
    // The result decides about closing: false leaves the dialog standing with its warning. Telling
    // the user what went wrong is up to the caller's save, as nothing is shown here for a failure.
    if (await onConfirm()) onOpenChange(false);
    setIsSaving(false);
  };
  return (
    <ConfirmDialog
      open={open}
      onOpenChange={onOpenChange}
      title={
        <span className="flex items-center gap-2">
          <Icon name="IconTriangleExclamation" className="shrink-0 text-warning-subtle-foreground" />
          Always run automation as you?
        </span>
      }
      description="Do you want to change this automation to always run as its creator (you)?"
      cancelLabel="No"
      confirmLabel="Yes"
      staysOpen
      isLocked={isSaving}
      analyticsId="run-as-creator-confirm"
      analyticsCategory="agent-canvas"
      onConfirm={confirm}
    >
      <Alert variant="warning">
        <AlertDescription>
          Default restrictions will be set to "No access". Adjust this as needed, but be careful what access
          you grant to others.
        </AlertDescription>
      </Alert>
    </ConfirmDialog>
  );
}
