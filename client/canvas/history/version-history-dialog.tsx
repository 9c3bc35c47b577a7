import { useState } from "react";
import type { Canvas } from "@/api/types";
import { Dialog } from "@/client/kit/overlays/dialog";
import { VersionHistory } from "./version-history";

interface VersionHistoryDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (isOpen: boolean) => void;
  readonly canvas: Canvas;
  /** The version to begin with; the newest without one. */
  readonly initialHistoryId?: string | undefined;
}

/** The earlier versions of a canvas's text, to look at, bring back or delete. */
export function VersionHistoryDialog({
  open,
  onOpenChange,
  canvas,
  initialHistoryId,
}: VersionHistoryDialogProps) {
  // What it holds lives until it has faded out, and begins anew with the next opening.
  const [isThere, setIsThere] = useState(open);
  if (open && !isThere) setIsThere(true);
  return (
    <Dialog
      open={open}
      onOpenChange={(isOpen) => onOpenChange(isOpen)}
      onOpenChangeComplete={(isOpen) => !isOpen && setIsThere(false)}
    >
      {isThere && (
        <VersionHistory
          canvas={canvas}
          requestedId={initialHistoryId ?? null}
          isOpen={open}
          onClose={() => onOpenChange(false)}
        />
      )}
    </Dialog>
  );
}
