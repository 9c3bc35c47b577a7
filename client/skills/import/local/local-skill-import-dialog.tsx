/*
 * Runs the import of local skills in a dialog. The outer component holds the importing flag and
 * hands it down, while the inner one gets the candidates, their selection and their statuses from
 * useLocalSkillImport and shows a spinner, an empty state or the list. Pressing the import button
 * raises the flag, awaits importSelected and closes the dialog only if everything went well. After
 * a partial failure it stays open with a summary, and the failed skills can be run again.
 */
import { useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { useOpenings } from "@/client/kit/overlays/use-openings";
import { LocalSkillCandidateList } from "./local-skill-candidate-list";
import { importSummary, selectableSkills, selectedSkills } from "./local-skill-import";
import { useLocalSkillImport } from "./use-local-skill-import";

interface LocalSkillImportDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Imports skills that other assistants keep on this computer. Stays open while that is under way. */
export function LocalSkillImportDialog({ open, onOpenChange }: LocalSkillImportDialogProps) {
  const opening = useOpenings(open);
  // Kept above LocalSkills because the Dialog's own onOpenChange needs it too: while it is true, a
  // request to close from there is dropped. onClose doesn't pass that check, so the button that
  // calls it is disabled instead.
  const [isImporting, setIsImporting] = useState(false);
  return (
    <Dialog open={open} onOpenChange={(next) => !isImporting && onOpenChange(next)}>
      <DialogContent className="max-w-2xl" innerClassName="min-h-0">
        <DialogHeader>
          <DialogTitle>Import local skills</DialogTitle>
          <DialogDescription>Choose which skills to import.</DialogDescription>
        </DialogHeader>
        <LocalSkills
          // Each opening looks again: the host has forgotten what it found before.
          key={opening}
          isImporting={isImporting}
          setIsImporting={setIsImporting}
          onClose={() => onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  );
}

interface LocalSkillsProps {
  readonly isImporting: boolean;
  readonly setIsImporting: (isImporting: boolean) => void;
  readonly onClose: () => void;
}

function LocalSkills({ isImporting, setIsImporting, onClose }: LocalSkillsProps) {
  const { isScanning, state, select, importSelected } = useLocalSkillImport();
  // Held back during a run, since the counts still change then. It also decides whether the
  // closing button says "Done" or "Cancel".
  const summary = isImporting ? undefined : importSummary(state);
  const run = async () => {
    setIsImporting(true);
    // True only if no skill failed. With 2 imported and 1 failed it is false, and the dialog stays
    // open to show the errors.
    const isDone = await importSelected();
    setIsImporting(false);
    if (isDone) onClose();
  };
  // Skills that are being imported don't count as selectable, so the import button also checks
  // isImporting. Otherwise it would vanish in the middle of a run that includes every remaining
  // skill.
  return (
    <>
      {isScanning ? (
        <div className="flex h-40 items-center justify-center">
          <Spinner />
        </div>
      ) : state.candidates.length === 0 ? (
        <EmptyState
          icon="IconMagnifyingGlass"
          title="No local skills found"
          description="Korvel checked known skill folders on this computer."
        />
      ) : (
        <LocalSkillCandidateList state={state} onSelect={select} isImporting={isImporting} />
      )}
      {summary && (
        <p role="status" className="text-destructive text-sm">
          {summary}
        </p>
      )}
      <DialogFooter>
        <Button
          variant="outline"
          size="sm"
          disabled={isImporting}
          analyticsId="close-local-skills"
          analyticsCategory="skills"
          onClick={onClose}
        >
          {summary ? "Done" : "Cancel"}
        </Button>
        {(isImporting || selectableSkills(state).length > 0) && (
          <Button
            size="sm"
            disabled={isImporting || selectedSkills(state).length === 0}
            analyticsId="import-local-skills"
            analyticsCategory="skills"
            onClick={() => void run()}
          >
            {isImporting && <Spinner aria-label={undefined} className="text-current" />}
            {isImporting ? "Importing..." : "Import selected"}
          </Button>
        )}
      </DialogFooter>
    </>
  );
}
