/*
 * Moves a folder to another parent or to the top level. `MoveFolderSteps` holds the chosen
 * destination, `useDestination` tells which folders are ruled out and how to name the choice, and
 * `useMoveFolder` sends the change. A folder that inherits its parent's access gets a confirming
 * step first; others move at the first press. After success the caches are updated, then the
 * dialog closes and `onMove` is called.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Folder } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { allFoldersQueryOptions, folderQueryOptions } from "@/client/core/queries/folders";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { Icon } from "@/client/kit/icons/icon";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { FolderPickerList } from "@/client/library/controls/folder-picker-list";
import { folderSubtreeIds } from "@/client/library/folders/model/flatten-folder-tree";
import { syncFolderCaches } from "@/client/library/folders/model/sync-folder-list";
import { MOVE_CHANGES_ACCESS } from "@/client/library/folders/model/use-folder-drop-target";
import { MoveDialogFooter } from "./move-dialog-footer";

const ANALYTICS_CATEGORY = "move-folder-dialog";

interface MoveFolderDialogProps {
  readonly folder: Folder;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /**
   * Called after a successful move, once the dialog has been told to close.
   */
  readonly onMove?: () => void;
}

export function MoveFolderDialog({ open, onOpenChange, ...props }: MoveFolderDialogProps) {
  const close = () => onOpenChange(false);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-md">
        <MoveFolderSteps {...props} onClose={close} />
      </DialogContent>
    </Dialog>
  );
}

interface MoveFolderStepsProps extends Pick<MoveFolderDialogProps, "folder" | "onMove"> {
  readonly onClose: () => void;
}

/** First the destination; then, where access changes with it, the question whether that is meant. */
function MoveFolderSteps({ folder, onMove, onClose }: MoveFolderStepsProps) {
  // A missing parent and null both become null, the picker's value for the top level, so an
  // unchanged choice compares as equal.
  const currentParentId = folder.parent_id ?? null;
  const [destinationId, setDestinationId] = useState(currentParentId);
  const [isConfirming, setIsConfirming] = useState(false);
  const { excludedFolderIds, destination } = useDestination(folder, destinationId);
  const move = useMoveFolder(folder);
  const isChanged = destinationId !== currentParentId;
  // Only an explicit true asks; a folder without this field moves at once.
  const asksFirst = folder.inherit_parent_permissions === true;
  // Research inherits access, so its first press reads "Continue" and its second "Move". For a
  // folder that doesn't inherit, the first press already reads "Move".
  const isLastStep = isConfirming || !asksFirst;
  const name = folder.name || `Untitled ${entityLabels.folder}`;

  const goOn = async () => {
    if (!isLastStep) return setIsConfirming(true);
    // A failed move answers false, which leaves the dialog open with the destination still chosen.
    if (await move.move(destinationId, destination)) {
      onClose();
      onMove?.();
    }
  };

  return (
    <>
      <DialogHeader>
        <DialogTitle className="wrap-anywhere">
          {isConfirming ? `Move "${name}" to ${destination}?` : `Move “${name}”`}
        </DialogTitle>
        <DialogDescription className="wrap-anywhere">
          {isConfirming
            ? `Moving this ${entityLabels.folder} may change who can access it.`
            : `Choose a destination ${entityLabels.folder} for "${name}".`}
        </DialogDescription>
      </DialogHeader>
      {isConfirming ? (
        <Alert>
          <Icon name="IconCircleInfo" />
          <AlertDescription>{MOVE_CHANGES_ACCESS}</AlertDescription>
        </Alert>
      ) : (
        <FolderPickerList
          value={destinationId}
          onValueChange={setDestinationId}
          excludedFolderIds={excludedFolderIds}
          topLevelLabel={`No ${entityLabels.folder} (top level)`}
          analyticsIdPrefix="move-folder"
          analyticsCategory={ANALYTICS_CATEGORY}
        />
      )}
      <MoveDialogFooter
        isMoving={move.isPending}
        onBack={isConfirming ? () => setIsConfirming(false) : undefined}
        onCancel={onClose}
        onContinue={() => void goOn()}
        canContinue={isChanged}
        isLastStep={isLastStep}
        analyticsIds={{ back: "move-folder-back", cancel: "move-folder-cancel", move: "move-folder-confirm" }}
        analyticsCategory={ANALYTICS_CATEGORY}
      />
    </>
  );
}

/** Where the folder can't go, and the chosen place in words. */
function useDestination(folder: Folder, destinationId: string | null) {
  const { data } = useQuery(allFoldersQueryOptions);
  const folders = data?.data ?? [];
  // A restricted folder doesn't count as listed, so if chosen it is looked up by its id below.
  const listed = folders.find(({ id, type }) => id === destinationId && type !== "restricted");
  // A search also finds folders beyond the list of all.
  const isFurther = destinationId !== null && data !== undefined && !listed;
  // The substitute id only satisfies the type: with a null destination the query is disabled.
  const further = useQuery({ ...folderQueryOptions(destinationId ?? ""), enabled: isFurther });
  const chosen = listed ?? (isFurther ? further.data?.data : undefined);
  // Shown for the top level, and for a chosen folder whose name is still loading or couldn't be
  // loaded.
  const fallback = destinationId === null ? "top level" : `this ${entityLabels.folder}`;
  // Moving a folder into its own subtree would make a loop, so those ids are left out of the
  // picker. The quotes belong to the name here, giving `moved to "People"` but `moved to top
  // level`.
  return {
    excludedFolderIds: folderSubtreeIds(folders, folder.id),
    destination: chosen ? `"${chosen.name}"` : fallback,
  };
}

function useMoveFolder(folder: Folder) {
  const queryClient = useQueryClient();
  const update = useApiMutation("patch", "/folders/{folder_id}");
  const [isPending, setIsPending] = useState(false);
  return {
    isPending,
    /** Answers whether the folder was moved. */
    async move(parent_id: string | null, destination: string): Promise<boolean> {
      // Reset only on failure. After success it stays true, so the buttons remain disabled while
      // the dialog closes and the same move can't be sent twice.
      setIsPending(true);
      try {
        const { data } = await update.mutateAsync({
          params: { path: { folder_id: folder.id } },
          body: { parent_id },
        });
        // Plain text: people name folders as they like.
        toastInfo(`${capitalize(entityLabels.folder)} moved to ${destination}`);
        syncFolderCaches(queryClient, folder, data);
        return true;
      } catch (error) {
        // Errors end here as a toast and a false, so callers need no catch of their own.
        showErrorToast(error);
        setIsPending(false);
        return false;
      }
    },
  };
}
