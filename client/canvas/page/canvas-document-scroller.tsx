import { type MouseEvent, type ReactNode, useRef, useState } from "react";
import { getStorageItem } from "@/client/core/storage/page-storage";
import { useStickyScroll } from "@/client/core/ui/use-sticky-scroll";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import { cn } from "@/client/kit/cn";
import { cardsAtHeight, writeInNearestCard } from "./card-beside";

/** For views that scroll the document from beside it. */
const DOCUMENT_SCROLLER_ID = "canvas-document-scroller";

interface CanvasDocumentScrollerProps {
  readonly canvasId: string;
  /** Whether the text is in sight, and so what is printed. */
  readonly isShown: boolean;
  readonly isCurrentChatLoading: boolean;
  readonly actionItemsContent?: string | undefined;
  /** Stands under the text and stays in sight. */
  readonly footer?: ReactNode;
  /** Keeps the text out of what floats over the right edge. */
  readonly isCovered?: boolean;
  readonly children: ReactNode;
}

/** Scrolls a canvas's text, finds its place again, and stays at its end while the assistant writes there. */
export function CanvasDocumentScroller({
  canvasId,
  isShown,
  isCurrentChatLoading,
  actionItemsContent,
  footer,
  isCovered = false,
  children,
}: CanvasDocumentScrollerProps) {
  const { ready } = useCollaborationReady({ collabProvider: useCanvasDocumentProvider(canvasId) });
  const storageKey = `sticky-scroll-canvas-${canvasId}`;
  const [hasPlace] = useState(
    () => getStorageItem({ key: storageKey, storageType: "sessionStorage" }) !== null,
  );
  const { scrollContainerRef, handleStickyScroll } = useStickyScroll({
    scrollDependencies: [actionItemsContent],
    storageKey,
    findLines: () => {
      const editor = currentContentEditors.get(canvasId);
      return editor?.isDestroyed === false ? editor.view.dom.children : undefined;
    },
    disabled: !isCurrentChatLoading,
    // A text that is there before its connection is read already: it mustn't move any more once that stands.
    shouldInitScrollPosition: ready || hasPlace,
  });

  const isBeside = (event: MouseEvent) => {
    const scroller = scrollContainerRef.current;
    const cards = cardsAtHeight(scroller, event.clientY);
    const places: unknown[] = [scroller, scroller?.firstElementChild, cards, cards?.firstElementChild];
    return places.includes(event.target) && !isOnScrollBar(event);
  };
  /** A selection that only ends beside the text is no click there. */
  const isPressedBeside = useRef(false);
  /** A press beside the text leaves caret and selection where they are, and a click goes on writing there. */
  const keepSelection = (event: MouseEvent) => {
    isPressedBeside.current = isBeside(event);
    const editor = currentContentEditors.get(canvasId);
    if (!isPressedBeside.current || !editor || editor.isDestroyed) return;
    event.preventDefault();
    event.stopPropagation();
  };
  /** Beside a card people write in the card: the text may be out of sight by then. */
  const writeOn = (event: MouseEvent) => {
    if (!isPressedBeside.current || !isBeside(event)) return;
    if (cardsAtHeight(scrollContainerRef.current, event.clientY)) {
      return writeInNearestCard(canvasId, event.clientY);
    }
    const editor = currentContentEditors.get(canvasId);
    if (editor && !editor.isDestroyed) editor.commands.focus(null, { scrollIntoView: false });
  };
  const column = cn(
    // On the left stands the handle of each block.
    "posthog-sensitive mx-auto max-w-[46rem] px-7 sm:pl-12",
    !isCovered && "sm:pr-12",
  );
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keyboard reaches the text itself. */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the same. */}
      <div
        ref={scrollContainerRef}
        id={DOCUMENT_SCROLLER_ID}
        data-printed={isShown || undefined}
        onScroll={handleStickyScroll}
        onMouseDown={keepSelection}
        onClick={writeOn}
        className={cn(
          "min-h-0 flex-1 overflow-y-auto pt-[calc(2rem+var(--preview-header-inset,0px))]",
          // Not as padding: a text that is scrolled stays where it is when the inset comes and goes.
          "before:block before:h-(--search-bar-inset,0px)",
          isCovered && "pr-79",
        )}
      >
        <div className={cn(column, "pb-10")}>{children}</div>
      </div>
      {/* Not over the text: the caret would go under it. */}
      {footer && (
        <div className={cn("shrink-0", isCovered && "pr-79")}>
          <div className={column}>{footer}</div>
        </div>
      )}
    </>
  );
}

function isOnScrollBar({ target, nativeEvent }: MouseEvent): boolean {
  return target instanceof HTMLElement && nativeEvent.offsetX >= target.clientWidth;
}
