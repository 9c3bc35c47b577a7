/*
 * Lays out a setup form and its buttons, and decides when it may be submitted. The caller keeps
 * the values and the saving state; the form only reports submit and cancel. `SetupField` gives
 * each control its label.
 */
import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Label } from "@/client/kit/forms/label";
import { DialogFooter } from "@/client/kit/overlays/dialog";

interface SetupFormProps {
  readonly submitLabel: string;
  readonly savingLabel: string;
  readonly canSubmit: boolean;
  readonly isSaving: boolean;
  readonly onSubmit: () => void;
  readonly onCancel: () => void;
  /** Of the button that submits. */
  readonly analyticsId: string;
  /** The fields. */
  readonly children: ReactNode;
}

/** What is filled in to connect something, over the buttons of its dialog. */
export function SetupForm({
  submitLabel,
  savingLabel,
  canSubmit,
  isSaving,
  onSubmit,
  onCancel,
  analyticsId,
  children,
}: SetupFormProps) {
  // One value governs both the button and the submit handler, so a form that is complete but still
  // saving is closed to both.
  const isEnabled = canSubmit && !isSaving;
  return (
    <form
      className="flex min-w-0 flex-col gap-4"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        // Checked here as well, for a submit that doesn't come from the button.
        if (isEnabled) onSubmit();
      }}
    >
      {children}
      <DialogFooter>
        <Button variant="outline" size="sm" onClick={onCancel}>
          Cancel
        </Button>
        <Button
          type="submit"
          size="sm"
          disabled={!isEnabled}
          analyticsId={analyticsId}
          analyticsCategory="connections"
        >
          {isSaving ? savingLabel : submitLabel}
        </Button>
      </DialogFooter>
    </form>
  );
}

interface SetupFieldProps {
  /** Of the control. */
  readonly id: string;
  readonly label: string;
  /** Stands beside the label. */
  readonly aside?: ReactNode;
  /** The control. */
  readonly children: ReactNode;
}

/**
 * The label finds its control by `id`, so the caller has to give the same one to the control, as
 * "api-key" is given to both.
 */
export function SetupField({ id, label, aside, children }: SetupFieldProps) {
  return (
    <div className="flex min-w-0 flex-1 flex-col gap-1.5">
      <div className="flex items-center gap-1.5">
        <Label htmlFor={id}>{label}</Label>
        {aside}
      </div>
      {children}
    </div>
  );
}
