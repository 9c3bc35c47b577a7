import { useState } from "react";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { Dialog, DialogContent, DialogTrigger } from "@/client/kit/overlays/dialog";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { InviteMemberForm } from "./invite-member-form";
import { mayInvite } from "./invite-rules";

const CATEGORY = "org-members";

interface InviteMemberDialogProps {
  /** An invitation was sent. */
  readonly onSuccess?: () => void;
  readonly onClose?: () => void;
  /** Opens it at once for people who may invite. */
  readonly defaultOpen?: boolean;
}

/** The button that opens the dialog to invite somebody, and the dialog. */
export function InviteMemberDialog({ onSuccess, onClose, defaultOpen = false }: InviteMemberDialogProps) {
  const canInvite = mayInvite(useSession().user);
  const [isOpen, setIsOpen] = useState(defaultOpen && canInvite);
  const [openings, setOpenings] = useState(0);
  // The links that ask for the dialog are in sight on this page, too.
  const [wasAsked, setWasAsked] = useState(defaultOpen);
  if (defaultOpen !== wasAsked) {
    setWasAsked(defaultOpen);
    if (defaultOpen && canInvite) open();
  }

  function open() {
    setOpenings(openings + 1);
    setIsOpen(true);
  }
  const close = () => {
    setIsOpen(false);
    onClose?.();
  };

  if (!canInvite) {
    return (
      <DisabledReason reason="Only admins can invite new members to this organization." className="shrink-0">
        <Button size="sm" disabled analyticsId="invite-members" analyticsCategory={CATEGORY}>
          Invite member
        </Button>
      </DisabledReason>
    );
  }
  return (
    <Dialog open={isOpen} onOpenChange={(next) => (next ? open() : close())}>
      <DialogTrigger variant="primary" size="sm" analyticsId="invite-members" analyticsCategory={CATEGORY}>
        Invite member
      </DialogTrigger>
      <DialogContent className="max-w-120">
        {/* While a closed dialog fades it keeps what was typed; one that opens again begins anew. */}
        <InviteMemberForm
          key={openings}
          onSent={() => {
            close();
            onSuccess?.();
          }}
        />
      </DialogContent>
    </Dialog>
  );
}
