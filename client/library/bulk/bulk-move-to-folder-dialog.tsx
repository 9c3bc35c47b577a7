/*
 * Moves the selected canvases into one folder in two steps inside a single dialog. The outer
 * component owns the flag for a running move, because it has to block closing as well as the
 * buttons; the inner one owns the picked folder and the current step. The folder step hands an id
 * up and asks to continue, the confirmation names that folder, and only its last button starts the
 * requests. When they are through, the flag is cleared and the dialog closes, whether or not
 * anything moved.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { Icon } from "@/client/kit/icons/icon";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { FolderPickerList } from "@/client/library/controls/folder-picker-list";
import { NewFolderRow } from "@/client/library/controls/new-folder-row";
import { useFolderName } from "@/client/library/controls/use-folder-name";
import { MOVE_CHANGES_ACCESS } from "@/client/library/folders/model/use-folder-drop-target";
import { canvasesDone, canvasNoun } from "./selection-texts";
import { useMoveCanvases } from "./use-move-canvases";

const CATEGORY = "bulk-move-canvas-dialog";

interface BulkMoveToFolderDialogProps {
  readonly rows: readonly Canvas[];
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Moves canvases to a folder, which may be a new one. */
export function BulkMoveToFolderDialog({ rows, open, onOpenChange }: BulkMoveToFolderDialogProps) {
  // Kept above the steps because the dialog itself needs it: while it is true, Escape or a press
  // outside is ignored and the close button is gone.
  const [isMoving, setIsMoving] = useState(false);
  return (
    <Dialog open={open} onOpenChange={(next) => !isMoving && onOpenChange(next)}>
      <DialogContent className="sm:max-w-md" showCloseButton={!isMoving}>
        <MoveSteps
          rows={rows}
          isMoving={isMoving}
          onMovingChange={setIsMoving}
          onClose={() => onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  );
}

interface MoveStepsProps {
  readonly rows: readonly Canvas[];
  readonly isMoving: boolean;
  /**
   * Called with true before the first request and with false after the last.
   */
  readonly onMovingChange: (isMoving: boolean) => void;
  readonly onClose: () => void;
}

/** First the folder, then the question whether the change of access is meant. Closing forgets both. */
function MoveSteps({ rows, isMoving, onMovingChange, onClose }: MoveStepsProps) {
  // Null until a folder is picked or created. Continue stays disabled for null, so the
  // confirmation always has a folder to name and to move to.
  const [folderId, setFolderId] = useState<string | null>(null);
  // Back clears only this, so the folder picked before is still selected in the first step.
  const [isConfirming, setIsConfirming] = useState(false);
  const folderName = useFolderName(folderId);
  const moveCanvases = useMoveCanvases();

  // Runs from the confirmation only. The rows are passed on unfiltered, and the number that comes
  // back decides whether a message is shown.
  const move = async () => {
    onMovingChange(true);
    const count = await moveCanvases(rows, folderId);
    // With the folder Beta, a count of 1 gives "canvas moved to Beta" and 3 gives "3 canvases
    // moved to Beta". A count of 0 shows no success message here.
    if (count > 0) toastInfo(canvasesDone(count, `moved to ${folderName}`));
    // The flag lives in the outer component, which stays mounted while the dialog is closed. Left
    // at true, it would keep the next opening locked.
    onMovingChange(false);
    onClose();
  };

  // All hooks stand above this return, so both steps call the same ones in the same order, as
  // React requires.
  if (!isConfirming) {
    return (
      <ChooseFolder
        rows={rows}
        folderId={folderId}
        onFolderIdChange={setFolderId}
        onCancel={onClose}
        onContinue={() => setIsConfirming(true)}
      />
    );
  }
  // One row reads "Moving this canvas may change who can access it.", three read "Moving these
  // 3"-style plurals without the number: "Moving these canvases may change who can access them."
  const these = rows.length === 1 ? "this" : "these";
  return (
    <>
      <DialogHeader>
        <DialogTitle>Confirm move</DialogTitle>
        <DialogDescription>
          {`Moving ${these} ${canvasNoun(rows.length)} may change who can access ${rows.length === 1 ? "it" : "them"}.`}
        </DialogDescription>
      </DialogHeader>
      <Alert variant="note">
        <Icon name="IconCircleInfo" />
        <AlertTitle className="line-clamp-none wrap-anywhere">
          {`Move ${rows.length} ${canvasNoun(rows.length)} to ${folderName}?`}
        </AlertTitle>
        <AlertDescription>{MOVE_CHANGES_ACCESS}</AlertDescription>
      </Alert>
      <DialogFooter>
        <Button
          variant="ghost"
          size="sm"
          disabled={isMoving}
          analyticsId="bulk-move-canvas-back"
          analyticsCategory={CATEGORY}
          className="sm:mr-auto"
          onClick={() => setIsConfirming(false)}
        >
          Back
        </Button>
        <CancelButton disabled={isMoving} onClick={onClose} />
        <Button
          size="sm"
          autoFocus
          disabled={isMoving}
          analyticsId="bulk-move-canvas"
          analyticsCategory={CATEGORY}
          onClick={() => void move()}
        >
          {isMoving ? "Moving..." : "Move"}
        </Button>
      </DialogFooter>
    </>
  );
}

interface ChooseFolderProps {
  readonly rows: readonly Canvas[];
  readonly folderId: string | null;
  /**
   * Gets picks from the list and also the id of a folder just created, which is thereby selected
   * at once.
   */
  readonly onFolderIdChange: (folderId: string | null) => void;
  readonly onCancel: () => void;
  readonly onContinue: () => void;
}

/**
 * Holds no choice of its own: the picked id belongs to the parent, so it outlives the switch to
 * the confirmation and back.
 */
function ChooseFolder({ rows, folderId, onFolderIdChange, onCancel, onContinue }: ChooseFolderProps) {
  // True while the name of a new folder is being typed. Continue is disabled meanwhile, even if
  // another folder is already selected, so a half-typed name can't be passed over.
  const [isNaming, setIsNaming] = useState(false);
  // One canvas is named by its title, as in "Plan" with the quotes, and an untitled one by the
  // plain noun. Three become "3 canvases".
  const what =
    rows.length === 1 ? `"${rows[0]?.title || canvasNoun(1)}"` : `${rows.length} ${canvasNoun(rows.length)}`;
  const these = rows.length === 1 ? "this" : "these";
  return (
    <>
      <DialogHeader>
        <DialogTitle className="wrap-anywhere">{`Move ${what} to a folder`}</DialogTitle>
        <DialogDescription>
          {`Choose a folder to move ${these} ${canvasNoun(rows.length)} to.`}
        </DialogDescription>
      </DialogHeader>
      <FolderPickerList
        value={folderId}
        onValueChange={onFolderIdChange}
        includeTopLevel={false}
        analyticsIdPrefix="bulk-move-canvas-folder"
        analyticsCategory={CATEGORY}
      >
        <NewFolderRow
          isNaming={isNaming}
          onNamingChange={setIsNaming}
          onCreated={onFolderIdChange}
          analyticsIdSuffix="bulk-move-dialog"
          analyticsCategory={CATEGORY}
        />
      </FolderPickerList>
      <DialogFooter>
        <CancelButton disabled={false} onClick={onCancel} />
        <Button
          size="sm"
          disabled={!folderId || isNaming}
          analyticsId="bulk-move-canvas"
          analyticsCategory={CATEGORY}
          onClick={onContinue}
        >
          Continue
        </Button>
      </DialogFooter>
    </>
  );
}

/**
 * Serves both steps. The props are spread first, so the fixed look and analytics values after them
 * win, and callers decide only about disabling and the click.
 */
function CancelButton(props: { readonly disabled: boolean; readonly onClick: () => void }) {
  return (
    <Button
      {...props}
      variant="outline"
      size="sm"
      analyticsId="bulk-move-canvas-cancel"
      analyticsCategory={CATEGORY}
    >
      Cancel
    </Button>
  );
}
