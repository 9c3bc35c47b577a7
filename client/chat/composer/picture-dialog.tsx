/*
 * Shows one picture in a dialog that is open exactly while a picture is given. It holds no state
 * of its own, so the owner closes it by passing null.
 */
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";

export interface ShownPicture {
  readonly name: string;
  readonly address: string;
}

interface PictureDialogProps {
  readonly picture: ShownPicture | null;
  readonly onClose: () => void;
}

/** An attached picture at its full size. */
export function PictureDialog({ picture, onClose }: PictureDialogProps) {
  return (
    <Dialog
      open={picture !== null}
      onOpenChange={(open) => {
        // Only closing is reported. The dialog stays open until the owner answers onClose by
        // clearing the picture.
        if (!open) onClose();
      }}
    >
      {picture && (
        <DialogContent className="w-auto max-w-[90vw]">
          <DialogTitle className="truncate pr-8 text-sm">{picture.name}</DialogTitle>
          <img
            src={picture.address}
            alt={picture.name}
            className="mx-auto max-h-[70vh] max-w-full rounded-md object-contain"
          />
        </DialogContent>
      )}
    </Dialog>
  );
}
