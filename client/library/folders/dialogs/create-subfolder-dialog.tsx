/*
 * Asks for a name and whether to share with the organization, then creates the folder inside the
 * given parent. Unlike the dialog for a folder in general, it has no second step: sharing is
 * settled by a switch and sent in the same request. On success the caches are brought up to date,
 * the dialog closes and the new folder's page opens.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useId, useState } from "react";
import type { Folder } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { useSession } from "@/client/core/session/session";
import { useIsOpen } from "@/client/core/ui/use-is-open";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Switch } from "@/client/kit/forms/switch";
import { Icon } from "@/client/kit/icons/icon";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { syncFolderCaches } from "@/client/library/folders/model/sync-folder-list";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { NewFolderForm } from "./new-folder-form";

interface CreateSubfolderDialogProps {
  readonly parentFolder: Folder;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Creates a folder inside another one and opens its page. Each opening is a new one. */
export function CreateSubfolderDialog({ parentFolder, open, onOpenChange }: CreateSubfolderDialogProps) {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const { user } = useSession();
  const create = useApiMutation("post", "/folders");
  const [name, setName] = useState("");
  const [isShared, setIsShared] = useState(false);
  // A ref rather than the prop: `save` goes on after its request with the values of the drawing it
  // began in, where `open` would still be true.
  const isOpen = useIsOpen(open);
  // Ties the label to the switch by an id that no other component on the page shares.
  const switchId = useId();
  // `||` also catches an empty name, which `??` would let through, leaving "Inside" with nothing
  // after it.
  const parentName = parentFolder.name || "Untitled folder";

  const save = async () => {
    // Switched on, the request carries a single grant that makes the whole organization editors;
    // switched off, it carries an empty list. `as const` keeps the two words as literal types
    // instead of plain strings.
    const permissions = isShared
      ? [{ grantee_type: "organization", permission_level: "editor" } as const]
      : [];
    try {
      const { data } = await create.mutateAsync({
        body: { name: name.trim(), parent_id: parentFolder.id, permissions },
      });
      // Comes before the check on `isOpen`: someone who closed the dialog during the request stays
      // where they are, yet the new folder is still entered in the caches.
      syncFolderCaches(queryClient, null, data);
      if (!isOpen.current) return;
      // Closes only after the service has answered. If the request fails, this line isn't reached,
      // and the dialog stays open with the name and the switch as they were. The navigation is
      // awaited inside the `try`, so a failure there ends in the same toast.
      onOpenChange(false);
      await navigate({ to: "/folders/$folderId", params: { folderId: data.id } });
    } catch (error) {
      showErrorToast(error);
    }
  };

  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-md">
        <DialogHeader>
          <DialogTitle>Create sub-{entityLabels.folder}</DialogTitle>
          <DialogDescription className="sr-only">
            Create a new {entityLabels.folder} inside {parentName} to organize your {entityLabels.canvases}.
          </DialogDescription>
        </DialogHeader>
        <NewFolderForm
          name={name}
          onNameChange={setName}
          inputId="create-subfolder-name"
          buttonId="create-subfolder-button"
          analyticsCategory="folders"
          submitLabel={`Create sub-${entityLabels.folder}`}
          onSubmit={save}
        >
          <p className="flex min-w-0 items-center gap-2 text-secondary-foreground text-sm">
            <FolderIcon
              icon={parentFolder.icon}
              iconUrl={parentFolder.icon_url}
              className="text-icon-stroke"
            />
            <span className="truncate">Inside {parentName}</span>
          </p>
          <div className="flex items-center justify-between gap-4 text-sm">
            <label htmlFor={switchId} className="flex min-w-0 items-center gap-1.5">
              Share with
              <Icon name="IconBuilding" className="shrink-0 text-icon-stroke" />
              <span className="truncate font-medium">{user?.organization?.name || "organization"}</span>
            </label>
            <Switch
              id={switchId}
              checked={isShared}
              onCheckedChange={setIsShared}
              analyticsId="create-subfolder-share-with-org"
              analyticsCategory="folders"
            />
          </div>
        </NewFolderForm>
      </DialogContent>
    </Dialog>
  );
}
