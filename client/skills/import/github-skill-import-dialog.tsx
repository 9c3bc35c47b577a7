/*
 * Asks for the URL of a GitHub folder in a dialog and imports the skill found there. The dialog
 * shell is driven by its parent, while the form inside holds the typed text and the failure flag.
 * The form is keyed by the opening, so both start afresh each time. A successful import closes the
 * dialog through the parent's callback; a failed one keeps it open with the text in place and a
 * message below the field.
 */
import { type FormEvent, useId, useState } from "react";
import { useIsOpen } from "@/client/core/ui/use-is-open";
import { Button } from "@/client/kit/buttons/button";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { useOpenings } from "@/client/kit/overlays/use-openings";
import { useSkillImport } from "@/client/things/skill/use-skill-import";

interface GithubSkillImportDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Imports a skill from the folder on GitHub that somebody names. */
export function GithubSkillImportDialog({ open, onOpenChange }: GithubSkillImportDialogProps) {
  // Used as the form's key: a new value discards the old form together with its state.
  const opening = useOpenings(open);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>Import from GitHub</DialogTitle>
          <DialogDescription>Paste the folder URL where the SKILL.md file is located.</DialogDescription>
        </DialogHeader>
        <ImportForm key={opening} isOpen={open} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  );
}

interface ImportFormProps {
  readonly isOpen: boolean;
  readonly onClose: () => void;
}

/** Lives as long as one opening of the dialog: a late answer changes nothing in the next one. */
function ImportForm({ isOpen, onClose }: ImportFormProps) {
  const ids = useId();
  const { importSkill, isPending } = useSkillImport();
  const [address, setAddress] = useState("");
  const [hasFailed, setHasFailed] = useState(false);
  // A ref, so that code running after an await can read whether the dialog is open at that moment.
  // The isOpen prop would still have the value from the render in which the submit began.
  const isShown = useIsOpen(isOpen);
  // Surrounding spaces from pasting are dropped, and an address of spaces alone counts as empty,
  // which also disables the install button.
  const url = address.trim();

  const submit = async (event: FormEvent) => {
    // Otherwise the browser would submit the form itself and reload the page.
    event.preventDefault();
    // The dialog takes a moment to close, in which a second click would import the skill again.
    if (!url || isPending || !isOpen) return;
    // Clearing the old message first means that a second failure puts the text into the alert anew
    // and does not just leave it standing.
    setHasFailed(false);
    const isImported = await importSkill({ source: "github", url });
    // If the dialog was closed while the import ran, its outcome is dropped here: closing again
    // could hit a dialog that has been reopened since.
    if (!isShown.current) return;
    if (isImported) onClose();
    else setHasFailed(true);
  };
  // The alert paragraph stays in the document even without a message, so the field's description
  // has a target and the text appears in a live region that already exists. While empty it is
  // hidden.
  return (
    <form onSubmit={(event) => void submit(event)} className="flex flex-col gap-4">
      <div className="flex flex-col gap-1.5">
        <Label htmlFor={`${ids}-url`}>Repository URL</Label>
        <Input
          id={`${ids}-url`}
          autoFocus
          autoComplete="off"
          spellCheck={false}
          placeholder="https://github.com/owner/repo/tree/main/path"
          value={address}
          onChange={({ currentTarget }) => {
            setAddress(currentTarget.value);
            // The message was about the former address, so any edit removes it.
            setHasFailed(false);
          }}
          aria-invalid={hasFailed || undefined}
          aria-describedby={`${ids}-error`}
          analyticsId="add-skill-github-url"
          analyticsCategory="skills"
        />
        <p id={`${ids}-error`} role="alert" className="text-destructive text-xs empty:hidden">
          {hasFailed && "Failed to install skill. Check the URL and try again."}
        </p>
      </div>
      <DialogFooter>
        <Button
          type="button"
          variant="outline"
          size="sm"
          analyticsId="cancel-skill-github"
          analyticsCategory="skills"
          onClick={onClose}
        >
          Cancel
        </Button>
        <Button
          type="submit"
          size="sm"
          disabled={!url || isPending}
          analyticsId="install-skill-github"
          analyticsCategory="skills"
        >
          {isPending && <Spinner aria-label={undefined} className="text-current" />}
          {isPending ? "Installing..." : "Install"}
        </Button>
      </DialogFooter>
    </form>
  );
}
