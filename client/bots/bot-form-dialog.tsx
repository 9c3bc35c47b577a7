import { type ReactElement, useRef, useState } from "react";
import type { User } from "@/api/types";
import { Dialog, DialogContent, DialogTrigger } from "@/client/kit/overlays/dialog";
import { BotForm } from "./bot-form";

interface BotFormDialogProps {
  /** Without one a new bot is created. */
  readonly bot?: User;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** The element that opens the dialog, if one does. */
  readonly trigger?: ReactElement;
}

/** Creates or edits a bot. */
export function BotFormDialog({ bot, open, onOpenChange, trigger }: BotFormDialogProps) {
  const firstField = useRef<HTMLInputElement>(null);
  const [wasOpen, setWasOpen] = useState(open);
  const [openings, setOpenings] = useState(0);
  if (open !== wasOpen) {
    setWasOpen(open);
    if (open) setOpenings(openings + 1);
  }
  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      {trigger && (
        <DialogTrigger render={trigger} analyticsId="bot-dialog-trigger" analyticsCategory="org-bots" />
      )}
      <DialogContent initialFocus={firstField} className="max-w-120">
        {/* Begins anew with each opening and each bot. A bot that is only read again leaves alone what was typed. */}
        <BotForm
          key={`${openings} ${bot?.id}`}
          bot={bot}
          firstFieldRef={firstField}
          onClose={() => onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  );
}
