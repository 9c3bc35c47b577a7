import { useQuery } from "@tanstack/react-query";
import type { ReactElement } from "react";
import type { Folder } from "@/api/types";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { Dialog, DialogTrigger } from "@/client/kit/overlays/dialog";
import { FolderSharePanel } from "./folder-share-panel";
import { ShareDialogContent } from "./share-dialog-content";

interface ShareFolderDialogProps {
  readonly folder: Folder;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** What opens the dialog, such as a button. */
  readonly children?: ReactElement;
}

/** Shares a folder that a view lists. */
export function ShareFolderDialog({ folder, open, onOpenChange, children }: ShareFolderDialogProps) {
  const close = () => onOpenChange(false);
  return (
    <Dialog
      open={open}
      onOpenChange={(isOpen, details) => {
        // What was set and isn't saved doesn't go by a slip of the hand.
        if (details.reason === "outside-press") details.cancel();
        else onOpenChange(isOpen);
      }}
    >
      {children && <DialogTrigger render={children} />}
      <ShareDialogContent>
        <CurrentFolderSharePanel folder={folder} onClose={close} />
      </ShareDialogContent>
    </Dialog>
  );
}

interface CurrentFolderSharePanelProps {
  readonly folder: Folder;
  readonly onClose: () => void;
}

/** Lists may know an older folder than the service by now. */
function CurrentFolderSharePanel({ folder, onClose }: CurrentFolderSharePanelProps) {
  const { data } = useQuery({ ...folderQueryOptions(folder.id), refetchOnMount: "always" });
  return (
    <FolderSharePanel
      folder={data?.data ?? folder}
      title="Share folder"
      onDone={onClose}
      onNavigateToUserProfile={onClose}
    />
  );
}
