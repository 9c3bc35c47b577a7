/*
 * Turns a folder dialog request into the matching dialog, handing `open` and `onOpenChange`
 * through unchanged. The `kind` decides which dialog is rendered and whether the request carries a
 * folder, a canvas or a parent id. Deletion alone gets an extra handler, which leads away from the
 * folder's page.
 */
import { useRouter } from "@tanstack/react-router";
import type { Folder } from "@/api/types";
import { ShareFolderDialog } from "@/client/library/folders/sharing/share-folder-dialog";
import { CreateFolderDialog } from "./create-folder-dialog";
import { CreateSubfolderDialog } from "./create-subfolder-dialog";
import { DeleteFolderDialog } from "./delete-folder-dialog";
import type { FolderDialogRequest } from "./folder-dialog-host";
import { MoveCanvasDialog } from "./move-canvas-dialog";
import { MoveFolderDialog } from "./move-folder-dialog";
import { RenameFolderDialog } from "./rename-folder-dialog";

interface FolderDialogProps {
  readonly request: FolderDialogRequest;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** The dialog that was asked for. */
export function FolderDialog({ request, ...props }: FolderDialogProps) {
  const router = useRouter();
  /** Nobody stays on the page of a folder that goes. */
  const leave = async ({ id }: Folder) => {
    // Looked up at the time of the call, after the server has deleted the folder, so a user who
    // has since gone elsewhere stays there. The navigation is awaited because the delete dialog
    // updates its caches afterwards.
    if (router.state.location.pathname.startsWith(`/folders/${id}`)) await router.navigate({ to: "/home" });
  };
  // Each case narrows the request's type, which is why `folder` or `canvas` can be read without a
  // check. A new kind needs a case here.
  switch (request.kind) {
    case "create":
      return <CreateFolderDialog {...props} parentId={request.parentId} />;
    case "moveCanvas":
      return <MoveCanvasDialog {...props} canvas={request.canvas} />;
    case "createSubfolder":
      return <CreateSubfolderDialog {...props} parentFolder={request.folder} />;
    case "rename":
      return <RenameFolderDialog {...props} folder={request.folder} />;
    case "move":
      return <MoveFolderDialog {...props} folder={request.folder} />;
    case "share":
      return <ShareFolderDialog {...props} folder={request.folder} />;
    case "delete":
      return <DeleteFolderDialog {...props} folder={request.folder} onDelete={() => leave(request.folder)} />;
  }
}
