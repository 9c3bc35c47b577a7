/*
 * Gives the forms of secrets their common frame, their labelled fields and their behaviour after a
 * request. SecretForm keeps no state: its caller says through canSave and isSaving whether the
 * button works, and sends the request in onSave. The callbacks from useSecretSaving are meant for
 * that request's mutation and either finish the save or report the failure.
 */
import type { ReactNode } from "react";
import { useInvalidateOrganizationSecrets } from "@/client/admin/secrets/use-organization-secrets";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Label } from "@/client/kit/forms/label";
import { DialogDescription, DialogFooter, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";

export const SECRETS_CATEGORY = "org-secrets";

interface SecretFormProps {
  readonly title: string;
  readonly description: string;
  readonly saveLabel: string;
  readonly canSave: boolean;
  readonly isSaving: boolean;
  readonly onSave: () => void;
  readonly onCancel: () => void;
  /** Of the save button; that of "Cancel" begins with it. */
  readonly analyticsId: string;
  /** The fields. */
  readonly children: ReactNode;
}

/** What the dialogs of secrets have in common. Only the button saves: a value may have several lines. */
export function SecretForm({
  title,
  description,
  saveLabel,
  canSave,
  isSaving,
  onSave,
  onCancel,
  analyticsId,
  children,
}: SecretFormProps) {
  // No form element surrounds the fields, so Enter in a single-line input submits nothing. The
  // save button is disabled while isSaving is true, which keeps a second click from sending the
  // request twice, and Cancel stays usable meanwhile.
  return (
    <>
      <DialogHeader>
        <DialogTitle>{title}</DialogTitle>
        <DialogDescription>{description}</DialogDescription>
      </DialogHeader>
      <div className="flex min-w-0 flex-col gap-4">{children}</div>
      <DialogFooter>
        <Button
          variant="ghost"
          size="sm"
          onClick={onCancel}
          analyticsId={`${analyticsId}-cancel`}
          analyticsCategory={SECRETS_CATEGORY}
        >
          Cancel
        </Button>
        <Button
          size="sm"
          disabled={!canSave || isSaving}
          onClick={onSave}
          analyticsId={analyticsId}
          analyticsCategory={SECRETS_CATEGORY}
        >
          {isSaving ? "Saving…" : saveLabel}
        </Button>
      </DialogFooter>
    </>
  );
}

interface SecretFieldProps {
  readonly id: string;
  readonly label: string;
  readonly isRequired?: boolean;
  readonly children: ReactNode;
}

/**
 * The id must be that of the control passed as children, since htmlFor ties the label to it. The
 * asterisk is hidden from assistive technology, so a required control has to say so itself, as
 * SecretValueField does with aria-required.
 */
export function SecretField({ id, label, isRequired = false, children }: SecretFieldProps) {
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <Label htmlFor={id} className="gap-1">
        {label}
        {isRequired && (
          <span aria-hidden className="text-destructive">
            *
          </span>
        )}
      </Label>
      {children}
    </div>
  );
}

/** What follows a save: the new list first, so that the dialog closes over it. */
export function useSecretSaving(savedText: string, fallback: string, onSaved: () => void) {
  const readAgain = useInvalidateOrganizationSecrets();
  return {
    onSuccess: async () => {
      // If this rejects, neither the toast nor onSaved follows.
      await readAgain();
      showSuccessToast(savedText);
      onSaved();
    },
    // Does not call onSaved, so the dialog stays open with what was typed and the save can be
    // tried again.
    onError: (error: unknown) => void showErrorToast(error, fallback),
  };
}
