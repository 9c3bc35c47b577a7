/*
 * Moves one canvas in two steps: choosing a folder, then confirming that access may change.
 * `MoveSteps` holds the choice and the current step, and passes them to the header, the picker and
 * the footer. The same footer button leads to the question at first and starts the move at the
 * second step. A canvas that is being recorded can't be moved, and the header says why.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { Icon } from "@/client/kit/icons/icon";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { useMoveCanvases } from "@/client/library/bulk/use-move-canvases";
import { FolderPickerList } from "@/client/library/controls/folder-picker-list";
import { NewFolderRow } from "@/client/library/controls/new-folder-row";
import { useFolderName } from "@/client/library/controls/use-folder-name";
import { MOVE_CHANGES_ACCESS } from "@/client/library/folders/model/use-folder-drop-target";
import { MoveDialogFooter } from "./move-dialog-footer";

const CATEGORY = "move-canvas-dialog";
const { canvas: CANVAS, folder: FOLDER } = entityLabels;

interface MoveCanvasDialogProps {
  readonly canvas: Canvas;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Moves a canvas to a folder, which may be a new one, or out of any. */
export function MoveCanvasDialog({ canvas, open, onOpenChange }: MoveCanvasDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-md">
        <MoveSteps canvas={canvas} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  );
}

interface MoveStepsProps {
  readonly canvas: Canvas;
  readonly onClose: () => void;
}

/** First the place, then the question whether the change of access is meant. */
function MoveSteps({ canvas, onClose }: MoveStepsProps) {
  // Null means the top level, both for a canvas without a folder and for the picker's value, so
  // the two can be compared directly.
  const currentFolderId = canvas.folder?.id ?? null;
  const [folderId, setFolderId] = useState(currentFolderId);
  // True while a new folder is being named in the picker. It blocks Continue, since that folder
  // can't be the target before it exists; once created, it becomes the chosen one.
  const [isNaming, setIsNaming] = useState(false);
  const [isConfirming, setIsConfirming] = useState(false);
  const [isMoving, setIsMoving] = useState(false);
  const folderName = useFolderName(folderId);
  // Used in the question and in the toast. For null it reads "top level folder", as there is no
  // folder name to show.
  const target = folderId === null ? `top level ${FOLDER}` : folderName;
  // With no recording under way the left side is undefined, which matches no canvas.
  const isRecorded = useOngoingRecording()?.canvasId === canvas.id;
  const moveCanvases = useMoveCanvases();

  const move = async () => {
    setIsMoving(true);
    // The hook takes a list, so the single canvas is wrapped in one. It answers with the number of
    // canvases moved.
    const count = await moveCanvases([canvas], folderId);
    setIsMoving(false);
    // Nothing was moved, so the dialog stays open at the question with its buttons enabled again,
    // and the user can retry or go back.
    if (count === 0) return;
    toastInfo(`${capitalize(CANVAS)} moved to ${target}`);
    onClose();
  };

  // Every canvas move passes through the question, unlike a folder move, which asks only where
  // access is inherited. `canContinue` is applied at both steps, so a recording that starts during
  // the question still disables Move.
  return (
    <>
      <MoveHeader
        name={canvas.title || CANVAS}
        step={isConfirming ? "confirm" : "choose"}
        {...{ isRecorded }}
      />
      {isConfirming ? (
        <Alert variant="note">
          <Icon name="IconCircleInfo" />
          <AlertTitle className="line-clamp-none wrap-anywhere">
            {`Move “${canvas.title || CANVAS}” to ${target}?`}
          </AlertTitle>
          <AlertDescription>{MOVE_CHANGES_ACCESS}</AlertDescription>
        </Alert>
      ) : (
        <FolderPickerList
          value={folderId}
          onValueChange={setFolderId}
          analyticsIdPrefix="move-canvas-folder"
          analyticsCategory={CATEGORY}
        >
          <NewFolderRow
            isNaming={isNaming}
            onNamingChange={setIsNaming}
            onCreated={setFolderId}
            analyticsIdSuffix="move-dialog"
            analyticsCategory={CATEGORY}
          />
        </FolderPickerList>
      )}
      <MoveDialogFooter
        isMoving={isMoving}
        onBack={isConfirming ? () => setIsConfirming(false) : undefined}
        onCancel={onClose}
        onContinue={() => (isConfirming ? void move() : setIsConfirming(true))}
        canContinue={folderId !== currentFolderId && !isNaming && !isRecorded}
        isLastStep={isConfirming}
        analyticsIds={{ back: "move-canvas-back", cancel: "move-canvas-cancel", move: "move-canvas" }}
        analyticsCategory={CATEGORY}
      />
    </>
  );
}

interface MoveHeaderProps {
  readonly name: string;
  readonly step: "choose" | "confirm";
  readonly isRecorded: boolean;
}

/**
 * The confirm step is tested first: if a recording starts during the question, the heading stays
 * "Confirm move". The notice about the recording belongs to the choosing step.
 */
function MoveHeader({ name, step, isRecorded }: MoveHeaderProps) {
  const [title, description] =
    step === "confirm"
      ? ["Confirm move", `Moving this ${CANVAS} may change who can access it.`]
      : isRecorded
        ? [
            `${name} is currently being recorded.`,
            `You can't move a ${CANVAS} that is currently being recorded. Stop the recording to move this ${CANVAS}.`,
          ]
        : [`Move "${name}" to a ${FOLDER}?`, `Choose a ${FOLDER} to move this ${CANVAS} to.`];
  return (
    <DialogHeader>
      <DialogTitle className="wrap-anywhere">{title}</DialogTitle>
      <DialogDescription>{description}</DialogDescription>
    </DialogHeader>
  );
}
