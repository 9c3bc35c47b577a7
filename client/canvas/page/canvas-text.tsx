import { useSetAtom } from "jotai";
import { useRef } from "react";
import type { Canvas } from "@/api/types";
import { CanvasTableOfContents } from "@/client/canvas/document/canvas-table-of-contents";
import { useEditAttemptDetection } from "@/client/canvas/document/use-edit-attempt-detection";
import { useLargePaste } from "@/client/canvas/document/use-large-paste";
import { viewOnlyPopoverCanvas } from "@/client/canvas/document/view-only-popover-canvas";
import { CanvasDocument } from "./canvas-document";
import { CanvasDocumentScroller } from "./canvas-document-scroller";

interface CanvasTextProps {
  readonly canvas: Canvas;
  readonly canEdit: boolean;
  readonly autoFocus: boolean;
  readonly showTableOfContents: boolean;
  /** Whether something floats over the right edge, out of whose way the text moves. */
  readonly isCovered: boolean;
  readonly isCurrentChatLoading: boolean;
  readonly onAddLibraryFiles: (files: readonly File[]) => Promise<unknown>;
}

/** A canvas's text with its outline. Who may only read it and types all the same is told how to get further. */
export function CanvasText({
  canvas,
  canEdit,
  autoFocus,
  showTableOfContents,
  isCovered,
  isCurrentChatLoading,
  onAddLibraryFiles,
}: CanvasTextProps) {
  const container = useRef<HTMLDivElement>(null);
  const openViewOnlyPopover = useSetAtom(viewOnlyPopoverCanvas);
  useEditAttemptDetection({
    container,
    enabled: !canEdit,
    onEditAttempt: () => openViewOnlyPopover(canvas.id),
  });
  const handleLargePaste = useLargePaste({ canvas, onAddLibraryFiles });
  return (
    <div ref={container} className="relative flex min-h-0 flex-1 flex-col">
      {showTableOfContents && <CanvasTableOfContents canvasId={canvas.id} />}
      <CanvasDocumentScroller
        canvasId={canvas.id}
        isCurrentChatLoading={isCurrentChatLoading}
        isCovered={isCovered}
      >
        <CanvasDocument canvas={canvas} autoFocus={autoFocus} onPaste={handleLargePaste} />
      </CanvasDocumentScroller>
    </div>
  );
}
