import { useAtom, useSetAtom } from "jotai";
import { perSession } from "@/client/core/session/per-session";
import { ShareCanvasDialog } from "./share-canvas-dialog";

interface SharedCanvas {
  /** It keeps its content after closing, for as long as it fades. */
  readonly canvasId: string;
  readonly isOpen: boolean;
}

const sharedCanvasAtom = perSession<SharedCanvas | null>(null);

/** Opens the share dialog from a view that goes before the dialog does, such as a menu or a row of a list. */
export function useShareDialog(): (canvasId: string) => void {
  const setShared = useSetAtom(sharedCanvasAtom);
  return (canvasId) => setShared({ canvasId, isOpen: true });
}

/** Shows that dialog. Mounted once. */
export function ShareDialogHost() {
  const [shared, setShared] = useAtom(sharedCanvasAtom);
  if (!shared) return null;
  return (
    <ShareCanvasDialog
      key={shared.canvasId}
      canvasId={shared.canvasId}
      open={shared.isOpen}
      onOpenChange={(isOpen) => setShared({ ...shared, isOpen })}
    />
  );
}
