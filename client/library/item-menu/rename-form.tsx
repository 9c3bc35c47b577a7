/*
 * Holds the text field and the buttons for changing a name, and leaves the saving itself to
 * onRename. A submit trims the text, waits for onRename and closes on success; on failure it shows
 * the error and stays open with the typed text.
 */
import { type FormEvent, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Input } from "@/client/kit/forms/input";
import { DialogFooter } from "@/client/kit/overlays/dialog";

interface RenameFormProps {
  readonly name: string;
  readonly placeholder: string;
  readonly analyticsIds: Readonly<Record<"input" | "cancel" | "save", string>>;
  readonly analyticsCategory: string;
  readonly onRename: (name: string) => Promise<unknown>;
  readonly onClose: () => void;
}

/** Asks for an item's new name, inside a dialog. */
export function RenameForm({
  name,
  placeholder,
  analyticsIds,
  analyticsCategory,
  onRename,
  onClose,
}: RenameFormProps) {
  // Undefined until the first edit, so the field follows the name prop up to then. An emptied
  // field is "", which ?? keeps, so the old name does not jump back in.
  const [typed, setTyped] = useState<string>();
  const text = typed ?? name;
  const [isSaving, setIsSaving] = useState(false);
  const newName = text.trim();
  // With the name "Plan", typing " Plan " trims back to "Plan" and is no change, nor is a blank
  // field; "Plan B" is one.
  const hasChange = newName !== "" && newName !== name;

  const save = async (event: FormEvent) => {
    // Without this the browser would submit the form itself and load a page.
    event.preventDefault();
    if (isSaving) return;
    if (!hasChange) return onClose();
    setIsSaving(true);
    try {
      await onRename(newName);
      onClose();
    } catch (error) {
      showErrorToast(error);
      // Reset only on failure, so the user can try again; after success onClose has already been
      // called.
      setIsSaving(false);
    }
  };

  return (
    <form onSubmit={save} className="flex flex-col gap-5">
      <Input
        aria-label="Name"
        placeholder={placeholder}
        value={text}
        analyticsId={analyticsIds.input}
        analyticsCategory={analyticsCategory}
        onFocus={(event) => event.currentTarget.select()}
        onChange={(event) => setTyped(event.target.value)}
      />
      <DialogFooter>
        <Button
          variant="outline"
          size="sm"
          disabled={isSaving}
          analyticsId={analyticsIds.cancel}
          analyticsCategory={analyticsCategory}
          onClick={onClose}
        >
          Cancel
        </Button>
        <Button
          type="submit"
          size="sm"
          disabled={!hasChange || isSaving}
          analyticsId={analyticsIds.save}
          analyticsCategory={analyticsCategory}
        >
          {isSaving ? "Saving..." : "Save"}
        </Button>
      </DialogFooter>
    </form>
  );
}
