/*
 * Leads through two steps in one dialog: a form for the name, then the sharing panel for the
 * folder just made. The `folder` state tells them apart, null before the service has answered and
 * set afterwards. `save` moves from the first step to the second, and `close` ends either one,
 * going on to the folder's page only if there is a folder to show.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useEffect, useState } from "react";
import type { Folder } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { useIsOpen } from "@/client/core/ui/use-is-open";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { syncFolderCaches } from "@/client/library/folders/model/sync-folder-list";
import { FolderSharePanel } from "@/client/library/folders/sharing/folder-share-panel";
import { useKeptFocus } from "@/client/library/folders/sharing/share-dialog-content";
import { NewFolderForm } from "./new-folder-form";

interface CreateFolderDialogProps {
  /** The folder in which the new one lies. */
  readonly parentId?: string | null | undefined;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Creates a folder, offers to share it and then opens its page. Each opening is a new one. */
export function CreateFolderDialog({ parentId = null, open, onOpenChange }: CreateFolderDialogProps) {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const create = useApiMutation("post", "/folders");
  const [name, setName] = useState("");
  const [folder, setFolder] = useState<Folder | null>(null);
  const isOpen = useIsOpen(open);
  const focus = useKeptFocus();
  // The field that had the focus goes with the first step.
  useEffect(() => {
    // Does nothing on the first drawing, when `folder` is still null. Once it is set, the form is
    // gone and the focus moves to the element behind the kept ref, so the keyboard stays within
    // the dialog.
    if (folder) focus.ref.current?.focus();
  }, [folder, focus.ref]);

  const save = async () => {
    try {
      // The name is trimmed only here, so "  Plans " stays as typed in the field and is sent as
      // "Plans". A parent that is missing or null is sent as null.
      const answer = await create.mutateAsync({ body: { name: name.trim(), parent_id: parentId } });
      // Null stands where an update would pass the folder as it was before. Both caches are filled
      // before the check on `isOpen`, because the folder exists even if the dialog has been closed
      // meanwhile.
      syncFolderCaches(queryClient, null, answer.data);
      queryClient.setQueryData(folderQueryOptions(answer.data.id).queryKey, answer);
      // Whoever closed the dialog meanwhile has gone on to something else.
      if (isOpen.current) setFolder(answer.data);
    } catch (error) {
      // `folder` stays null after a failed request, so the form remains with its name and can be
      // sent again.
      showErrorToast(error);
    }
  };
  // Closing during the request finds `folder` still null and leads nowhere.
  const close = () => {
    onOpenChange(false);
    if (folder) void navigate({ to: "/folders/$folderId", params: { folderId: folder.id } });
  };

  return (
    <Dialog
      open={open}
      onOpenChange={(isOpen, details) => {
        // This `isOpen` is the dialog's argument and hides the ref of the same name. In the form,
        // a press outside closes as usual; once the folder exists it is cancelled, while other
        // ways of closing, such as Escape, still go through `close` and on to the folder.
        if (isOpen) return;
        // What was set and isn't saved doesn't go by a slip of the hand.
        if (folder && details.reason === "outside-press") details.cancel();
        else close();
      }}
    >
      <DialogContent {...focus} showCloseButton={!folder} className={folder ? "sm:max-w-120" : "sm:max-w-md"}>
        {folder ? (
          <FolderSharePanel folder={folder} title={`Share "${folder.name}"`} onDone={close} />
        ) : (
          <>
            <DialogHeader>
              <DialogTitle>Create {entityLabels.folder}</DialogTitle>
              <DialogDescription className="sr-only">
                Create a new {entityLabels.folder} to organize your {entityLabels.canvases}.
              </DialogDescription>
            </DialogHeader>
            <NewFolderForm
              name={name}
              onNameChange={setName}
              inputId="create-folder-name"
              buttonId="create-folder-button"
              analyticsCategory="sidebar"
              submitLabel={`Create ${entityLabels.folder}`}
              onSubmit={save}
            />
          </>
        )}
      </DialogContent>
    </Dialog>
  );
}
