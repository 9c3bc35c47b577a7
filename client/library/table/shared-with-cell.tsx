/*
 * Shows the marks from `summarizeCanvasSharing` as one button, whose label says in words what the
 * icons and faces say.
 */
import type { Canvas } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { useShareDialog } from "@/client/things/sharing/dialog/share-dialog-host";
import { summarizeCanvasSharing } from "./sharing-summary";

interface SharedWithCellProps {
  readonly canvas: Canvas;
}

/** Who may open a canvas. Leads to the dialog that changes it. */
export function SharedWithCell({ canvas }: SharedWithCellProps) {
  const { user } = useSession();
  const openShareDialog = useShareDialog();
  const { components, label } = summarizeCanvasSharing(canvas, user);
  // Holds for canvases of type "shared" and those without `permissions`: with no marks to show,
  // there is no way into the dialog either.
  if (components.length === 0) return null;
  return (
    <Button
      variant="ghost"
      size="fitContent"
      aria-label={label}
      analyticsId="shared-with-column-open-share"
      analyticsCategory="canvas-table"
      onClick={(event) => {
        // Keeps the click to the button, so no link or handler around it acts as well.
        event.preventDefault();
        event.stopPropagation();
        openShareDialog(canvas.id);
      }}
      className="-mx-1 h-7 gap-1.5 px-1 font-normal text-sm"
    >
      {components}
    </Button>
  );
}
