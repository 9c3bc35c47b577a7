import { useAtom, useStore } from "jotai";
import { useEffect } from "react";
import type { Canvas, Folder } from "@/api/types";
import { perSession } from "@/client/core/session/per-session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { loadDialog } from "@/client/kit/late-dialog";
import { lateModule } from "@/client/kit/late-module";

export type FolderDialogRequest =
  | { readonly kind: "create"; readonly parentId?: string | null | undefined }
  | { readonly kind: "moveCanvas"; readonly canvas: Canvas }
  | { readonly kind: "createSubfolder" | "rename" | "move" | "share" | "delete"; readonly folder: Folder };

interface ShownFolderDialog {
  readonly FolderDialog: typeof import("./folder-dialogs").FolderDialog;
  /** It keeps its content after closing, for as long as it fades. */
  readonly request: FolderDialogRequest;
  readonly isOpen: boolean;
  /** Tells one opening from the next, which begins anew. */
  readonly opening: number;
}

const shownDialogAtom = perSession<ShownFolderDialog | null>(null);

const dialogs = lateModule(() => import("./folder-dialogs"));

/**
 * Opens a dialog about a folder from a view that may go before the dialog does: a menu, or a row that moves elsewhere
 * with the change.
 */
export function useFolderDialog(): (request: FolderDialogRequest) => void {
  const store = useStore();
  return (request) => {
    loadDialog(dialogs).then(
      ({ FolderDialog }) =>
        store.set(shownDialogAtom, (last) => ({
          FolderDialog,
          request,
          isOpen: true,
          opening: (last?.opening ?? 0) + 1,
        })),
      (error) => showErrorToast(error),
    );
  };
}

/** Shows that dialog. Mounted once. */
export function FolderDialogHost() {
  const [shown, setShown] = useAtom(shownDialogAtom);
  // A window that is built anew doesn't begin with a dialog.
  useEffect(() => () => setShown(null), [setShown]);
  if (!shown) return null;
  return (
    <shown.FolderDialog
      key={shown.opening}
      request={shown.request}
      open={shown.isOpen}
      onOpenChange={(isOpen) => setShown({ ...shown, isOpen })}
    />
  );
}
