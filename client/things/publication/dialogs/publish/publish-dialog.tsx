/*
 * Wraps the form for publishing in a dialog and starts it afresh for a new opening.
 */
import { Dialog, DialogContent } from "@/client/kit/overlays/dialog";
import { useOpenings } from "@/client/kit/overlays/use-openings";
import { focusOpenMenu } from "@/client/things/publication/dialogs/menu-focus";
import type { PublishingDialogProps } from "@/client/things/publication/use-marketplace-publishing";
import { PublishForm } from "./publish-form";

/** Offers an automation in the Marketplace, as it is now. */
export function PublishDialog({ publications, open, onOpenChange }: PublishingDialogProps) {
  // Serves as the key of the form. When it changes, React mounts a new PublishForm, and whatever
  // was changed but not submitted before is dropped.
  const openings = useOpenings(open);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent finalFocus={focusOpenMenu} showCloseButton={false} className="sm:max-w-120">
        <PublishForm key={openings} publications={publications} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  );
}
