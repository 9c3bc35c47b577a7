/*
 * Gives the menu of a folder its rename and delete actions. Each opens a dialog whose callback
 * sends the request and then invalidates the lists that could show the folder or its canvases. The
 * delete question also carries a switch that decides what happens to the canvases inside; its
 * value is kept in a variable of that one question and read on confirming.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Folder } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Switch } from "@/client/kit/forms/switch";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { useGlobalDialog } from "@/client/kit/overlays/global-dialog";
import { RenameForm } from "./rename-form";

/** Lists that show folders, or canvases by the folder that holds them. */
const CHANGED_LISTS = [
  apiQueryKey("get", "/folders"),
  apiQueryKey("get", "/folders/{folder_id}"),
  apiQueryKey("get", "/users/me/pinned-items"),
  apiQueryKey("get", "/canvas/"),
];

/** What the menu of a folder does. Every action tells its own outcome. */
export function useFolderActions(folder: Folder, onDeleted?: () => unknown) {
  const queryClient = useQueryClient();
  const { showDialog, closeDialog } = useGlobalDialog();
  const { showDestructiveAlert } = useAlert();
  const update = useApiMutation("patch", "/folders/{folder_id}");
  const remove = useApiMutation("delete", "/folders/{folder_id}");
  const path = { folder_id: folder.id };
  // Resolves once the lists in view have been fetched again, so a caller that waits for it ends
  // with fresh lists. Invalidation matches by the beginning of a key.
  const refreshLists = () =>
    Promise.all(CHANGED_LISTS.map((queryKey) => queryClient.invalidateQueries({ queryKey })));

  const deleteFolder = async (withCanvases: boolean) => {
    // With the switch on, the request says "delete"; left alone, it says "move_to_root" and the
    // canvases outlive their folder.
    const query = { canvas_action: withCanvases ? "delete" : "move_to_root" } as const;
    await remove.mutateAsync({ params: { path, query } });
    // Runs before the refresh, so a caller can leave the folder's page first. The query of a
    // single folder is among those invalidated, and a page still open would ask for a folder that
    // is gone.
    await onDeleted?.();
    await refreshLists();
  };

  return {
    askForName: () =>
      showDialog(
        <RenameForm
          name={folder.name}
          placeholder="Enter folder name..."
          analyticsCategory="rename-folder-dialog"
          onRename={async (name) => {
            // There is no catch here, so a failure rejects towards the form. The lists are
            // refreshed only after the service took the name.
            await update.mutateAsync({ params: { path }, body: { name } });
            await refreshLists();
          }}
          onClose={closeDialog}
        />,
        { title: "Rename folder", description: `Enter a new name for “${folder.name}”.` },
      ),
    askToDelete: () => {
      // A plain variable, set anew for each question, so a choice made in a cancelled question
      // doesn't carry over to the next one.
      let withCanvases = false;
      return showDestructiveAlert(`Delete ${folder.name}?`, {
        description: "The folder will be permanently deleted. Canvases will be moved to the root level.",
        content: (
          <DeleteCanvasesChoice
            folderName={folder.name}
            onChange={(isChosen) => {
              // Changes nothing on the screen; the variable just has to be right by the time the
              // user confirms.
              withCanvases = isChosen;
            }}
          />
        ),
        confirmPendingLabel: "Deleting...",
        // Reads the variable at the moment of confirming, not when the question was opened. A
        // failure becomes a toast.
        onConfirm: () => deleteFolder(withCanvases).catch((error) => showErrorToast(error)),
      });
    },
  };
}

interface DeleteCanvasesChoiceProps {
  readonly folderName: string;
  readonly onChange: (isChosen: boolean) => void;
}

/**
 * The switch gets no `checked`, so it keeps its own position and reports changes through
 * `onChange`. The fixed id ties the label to it, which assumes that one such question is open at a
 * time.
 */
function DeleteCanvasesChoice({ folderName, onChange }: DeleteCanvasesChoiceProps) {
  return (
    <div className="flex items-center justify-between gap-4">
      <label htmlFor="delete-canvases" className="font-medium text-sm">
        Delete canvases in {folderName}
        <span className="block font-normal text-secondary-foreground">
          All canvases will be permanently deleted.
          <br />
          This action cannot be undone.
        </span>
      </label>
      <Switch
        id="delete-canvases"
        analyticsId="delete-folder-delete-canvases"
        analyticsCategory="delete-folder-dialog"
        onCheckedChange={onChange}
      />
    </div>
  );
}
