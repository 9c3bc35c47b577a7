import { type ReactNode, useRef } from "react";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";

interface SettingsDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly title: string;
  readonly description: ReactNode;
  readonly children: ReactNode;
}

/** The frame of both dialogs that set who sees what. It begins on its own: the first field would open its list. */
export function SettingsDialog({ open, onOpenChange, title, description, children }: SettingsDialogProps) {
  const popup = useRef<HTMLDivElement>(null);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        ref={popup}
        initialFocus={popup}
        className="sm:max-w-120"
        innerClassName="gap-0 overflow-hidden p-0"
      >
        <DialogHeader className="shrink-0 px-5 pt-5 pr-13 pb-3">
          <DialogTitle>{title}</DialogTitle>
          <DialogDescription>{description}</DialogDescription>
        </DialogHeader>
        {/* The rows end where the dialog's cross stands: they scroll below it. */}
        <div className="flex min-h-0 flex-col gap-4 overflow-y-auto px-5 pt-1 pb-5">{children}</div>
      </DialogContent>
    </Dialog>
  );
}
