/*
 * Renders the name field and submit button shared by dialogs that create a folder. The caller owns
 * the name and does the creating, while the form keeps track of whether a save is running.
 * Submitting by key or button takes the same path through `submit`, which ignores blank names and
 * repeated presses.
 */
import { type ReactNode, useId, useState } from "react";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { DialogFooter } from "@/client/kit/overlays/dialog";
import { MAX_NAME_LENGTH } from "@/shared/name-length";

interface NewFolderFormProps {
  readonly name: string;
  readonly onNameChange: (name: string) => void;
  /** Ends when another try may be made. */
  readonly onSubmit: () => Promise<void>;
  readonly submitLabel: string;
  readonly inputId: string;
  readonly buttonId: string;
  readonly analyticsCategory: string;
  /** Further choices, under the name. */
  readonly children?: ReactNode;
}

/** Asks for a new folder's name, inside a dialog. */
export function NewFolderForm({
  name,
  onNameChange,
  onSubmit,
  submitLabel,
  inputId,
  buttonId,
  analyticsCategory,
  children,
}: NewFolderFormProps) {
  const id = useId();
  // Trimming serves this check alone: "   " can't be submitted, but "  Beta  " stays as typed, and
  // the caller has to trim it before sending.
  const hasName = name.trim() !== "";
  // Known by the next key already, so that a second Enter creates no second folder.
  const [isSaving, setIsSaving] = useState(false);
  const submit = async () => {
    if (!hasName || isSaving) return;
    setIsSaving(true);
    // The promise has to resolve even when creating fails, so the caller handles its own errors. A
    // rejection would skip the reset below and leave the button disabled at "Creating...".
    await onSubmit();
    setIsSaving(false);
  };
  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault();
        void submit();
      }}
    >
      <div className="flex flex-col gap-1.5">
        <Label htmlFor={id}>{capitalize(entityLabels.folder)} name</Label>
        <Input
          id={id}
          value={name}
          maxLength={MAX_NAME_LENGTH}
          autoComplete="off"
          analyticsId={inputId}
          analyticsCategory={analyticsCategory}
          onChange={(event) => onNameChange(event.target.value)}
        />
      </div>
      {children}
      <DialogFooter>
        <Button
          type="submit"
          size="sm"
          disabled={!hasName || isSaving}
          analyticsId={buttonId}
          analyticsCategory={analyticsCategory}
        >
          {isSaving ? "Creating..." : submitLabel}
        </Button>
      </DialogFooter>
    </form>
  );
}
