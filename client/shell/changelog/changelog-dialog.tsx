/*
 * Frames the changelog list in a dialog that has no open state of its own: it is open from
 * mounting on, and closing means that the parent stops drawing it.
 */
import { useRef } from "react";
import { Dialog, DialogContent, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { ChangelogList } from "./changelog-list";

export interface ChangelogDialogProps {
  readonly lastViewedDate: string | null;
  readonly onClose: () => void;
}

/** The whole changelog, shown as long as it is mounted. */
export function ChangelogDialog({ lastViewedDate, onClose }: ChangelogDialogProps) {
  // The popup itself takes the first focus, rather than a link within the list.
  const popup = useRef<HTMLDivElement>(null);
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent ref={popup} initialFocus={popup} className="max-h-[80vh] max-w-xl">
        <DialogHeader>
          <DialogTitle>What's new</DialogTitle>
        </DialogHeader>
        <ChangelogList lastViewedDate={lastViewedDate} />
      </DialogContent>
    </Dialog>
  );
}
