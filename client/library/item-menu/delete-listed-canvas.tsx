/*
 * Shows the notice about a listed canvas with a cancel and a confirm button, and deletes on
 * confirmation. The deletion, the notice and the state of the buttons all come from
 * `useDeleteWithListing`, while the callers' callbacks handle what follows.
 */
import type { Canvas } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { DialogFooter } from "@/client/kit/overlays/dialog";
import { useDeleteWithListing } from "@/client/things/publication/installers/use-delete-with-listing";

interface DeleteListedCanvasProps {
  readonly canvas: Canvas;
  readonly onDeleted: () => unknown;
  readonly onClose: () => void;
}

/** Asks, inside a dialog, what becomes of the copies that others have installed, and deletes the canvas. */
export function DeleteListedCanvas({ canvas, onDeleted, onClose }: DeleteListedCanvasProps) {
  const deletion = useDeleteWithListing(canvas, { open: true });
  // A falsy result from `deleteCanvas` leaves the dialog open and calls neither callback. On
  // success `onDeleted` runs first, then `onClose`. A thrown error is shown as a toast and closes
  // the dialog too, without `onDeleted` if the deletion itself failed.
  const confirm = async () => {
    try {
      if (!(await deletion.deleteCanvas())) return;
      onDeleted();
    } catch (error) {
      showErrorToast(error);
    }
    onClose();
  };
  // Both buttons are locked while the deletion runs, which prevents a second request. Confirming
  // also waits for `canConfirm`.
  return (
    <div className="flex flex-col gap-4">
      {deletion.listingNotice}
      <DialogFooter>
        <Button
          variant="outline"
          size="sm"
          disabled={deletion.isDeleting}
          analyticsId="delete-listed-canvas-cancel"
          analyticsCategory="canvas-item-dropdown"
          onClick={onClose}
        >
          Cancel
        </Button>
        <Button
          variant="destructive"
          size="sm"
          disabled={deletion.isDeleting || !deletion.canConfirm}
          analyticsId="delete-listed-canvas-confirm"
          analyticsCategory="canvas-item-dropdown"
          onClick={() => void confirm()}
        >
          {confirmLabel(deletion)}
        </Button>
      </DialogFooter>
    </div>
  );
}

/**
 * Deleting installed copies is the wider effect, so it is tested first and names the button even
 * when `removesListing` is also true.
 */
function confirmLabel({ deletesInstallations, removesListing }: ReturnType<typeof useDeleteWithListing>) {
  if (deletesInstallations) return "Delete listing and copies";
  return removesListing ? "Delete and remove listing" : "Delete";
}
