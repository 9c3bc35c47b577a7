/*
 * Shows the publish form in a dialog, and keys it by opening so that what was entered in one isn't
 * carried into the next.
 */
import { Dialog, DialogContent } from "@/client/kit/overlays/dialog";
import { useOpenings } from "@/client/kit/overlays/use-openings";
import type { PublishingDialogProps } from "../../use-marketplace-publishing";
import { focusOpenMenu } from "../menu-focus";
import { PublishForm } from "./publish-form";

/** Offers an automation in the Marketplace, as it is now. */
export function PublishDialog({ publications, open, onOpenChange }: PublishingDialogProps) {
  // A new key makes React mount a fresh PublishForm with its initial state.
  const openings = useOpenings(open);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent finalFocus={focusOpenMenu} showCloseButton={false} className="sm:max-w-120">
        <PublishForm key={openings} publications={publications} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  );
}
