/*
 * Lists a folder's resources and, for editors, adds and removes them. The list comes from one
 * query; removing goes through a mutation that changes the cached list at once and then has it
 * fetched again. AddResource ties together the menu, a hidden file input and the link dialog: the
 * menu only opens one of the other two, and both end in useAddFolderResource, a file after its
 * upload has brought an id.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import type { Folder } from "@/api/types";
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation, useApiQuery } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { uploadServiceFileId } from "@/client/core/api/upload";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";
import { useFolderShareSummary } from "@/client/library/folders/sharing/use-folder-share-summary";
import { AddFolderLinkDialog } from "./add-folder-link-dialog";
import { AddResourceMenu } from "./add-resource-menu";
import { FolderResourceRow } from "./folder-resource-row";
import { useAddFolderResource } from "./use-add-folder-resource";

/** The folder's links and files. Whoever may edit the folder adds and removes them. */
export function FolderResourceList({ folder }: { readonly folder: Folder }) {
  const { canEdit } = useFolderShareSummary(folder);
  const { data } = useApiQuery("get", "/folders/{folder_id}/resources", {
    params: { path: { folder_id: folder.id } },
  });
  // One mutation serves all rows; a row that gets no onDelete shows no remove button.
  const remove = useDeleteFolderResource(folder.id);
  return (
    <>
      <ul>
        {data?.data.map((resource) => (
          <FolderResourceRow
            key={resource.id}
            resource={resource}
            onDelete={canEdit ? () => remove(resource.id) : undefined}
          />
        ))}
      </ul>
      {canEdit && <AddResource folder={folder} />}
    </>
  );
}

function AddResource({ folder }: { readonly folder: Folder }) {
  // The input is hidden, so the menu entry opens the file chooser by clicking it through this ref.
  const input = useRef<HTMLInputElement>(null);
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const [isLinkDialogOpen, setIsLinkDialogOpen] = useState(false);
  // Name of the file on its way up, and at the same time the sign that an upload runs: while it is
  // set, the input and the menu's file entry are disabled, so one file goes up at a time.
  const [uploadedName, setUploadedName] = useState("");
  const { mutate: add } = useAddFolderResource(folder.id);

  const upload = async (file: File) => {
    setUploadedName(file.name);
    try {
      // The upload is awaited before add is called, so a failed upload adds nothing. The catch
      // below is for upload errors: mutate returns at once and doesn't throw when its request
      // fails.
      add({ type: "file", file_id: await uploadServiceFileId(file), name: file.name });
    } catch (error) {
      showErrorToast(error);
    }
    // Reached after success and failure alike, as the catch doesn't throw on; without it the file
    // entry would stay disabled.
    setUploadedName("");
  };
  return (
    <>
      {uploadedName && (
        <p role="status" className="flex h-8 min-w-0 items-center gap-2 text-secondary-foreground text-sm">
          <Icon
            name="IconCloudUpload"
            size={14}
            aria-label="Uploading"
            className="shrink-0 animate-pulse text-icon-stroke"
          />
          <span className="posthog-sensitive truncate">{uploadedName}</span>
        </p>
      )}
      <Input
        ref={input}
        type="file"
        className="hidden"
        disabled={uploadedName !== ""}
        analyticsId="folder-sidebar-resource-file-input"
        analyticsCategory="folder-sidebar"
        onChange={({ currentTarget }) => {
          // Taken out before the value is cleared, since clearing empties the input's file list.
          const file = currentTarget.files?.[0];
          if (file) void upload(file);
          // The same file can be chosen again.
          currentTarget.value = "";
        }}
      />
      <AddResourceMenu
        open={isMenuOpen}
        onOpenChange={setIsMenuOpen}
        onAddLink={() => setIsLinkDialogOpen(true)}
        onAddFile={() => input.current?.click()}
        isUploading={uploadedName !== ""}
      />
      <AddFolderLinkDialog
        title="Add link to folder"
        description="Add a link resource to your folder"
        open={isLinkDialogOpen}
        onOpenChange={setIsLinkDialogOpen}
        folder={folder}
      />
    </>
  );
}

function useDeleteFolderResource(folderId: string): (resourceId: string) => void {
  const queryClient = useQueryClient();
  // Made of method and path without a folder id; the instant change and the refetch below both go
  // by this key.
  const queryKey = apiQueryKey("get", "/folders/{folder_id}/resources");
  const { mutate } = useApiMutation("post", "/folders/{folder_id}/resources/delete", {
    // Each id in the body gets a change of its own to null, shown before the service has answered.
    showAtOnce: ({ body }) => body.resource_ids.map((id) => recordChange(queryKey, id, () => null)),
    onError: (error) => showErrorToast(error),
    // Runs after a failure too, so a row that was taken away too early comes back with the fresh
    // list.
    onSettled: () => queryClient.invalidateQueries({ queryKey }),
  });
  return (resourceId) =>
    mutate({ params: { path: { folder_id: folderId } }, body: { resource_ids: [resourceId] } });
}
