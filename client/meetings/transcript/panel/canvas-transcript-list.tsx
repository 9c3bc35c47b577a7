/*
 * Draws a transcript in one of two ways: the editable list for the panel, or a small read-only
 * list that is built here. The compact list merges the items into groups, draws a row for each
 * group and lets a scroll hook follow the items as they change. Focus arrives as ids of single
 * items, so a group is matched through the raw ids it was made from.
 */
import "./transcript.css";
import { useStickyScroll } from "@/client/core/ui/use-sticky-scroll";
import { groupTranscriptItems } from "@/client/meetings/transcript/transcript-items";
import { CopyTranscriptButton } from "./copy-transcript-button";
import { EditableTranscriptList, type TranscriptListProps } from "./editable-transcript-list";
import { TranscriptSegmentRow } from "./transcript-segment-row";

interface CanvasTranscriptListProps extends TranscriptListProps {
  readonly canvasId: string;
  readonly variant?: "panel" | "compact";
  /** A compact list opens at its end each time, not where it was left. */
  readonly startAtLatest?: boolean;
}

/** A transcript to work with, or a small one to glance at. */
export function CanvasTranscriptList({
  canvasId,
  variant = "compact",
  startAtLatest = false,
  ...list
}: CanvasTranscriptListProps) {
  // The editable list gets neither canvasId nor startAtLatest, so both have an effect in the
  // compact variant alone.
  if (variant === "panel") return <EditableTranscriptList {...list} />;
  return <CompactTranscriptList {...list} canvasId={canvasId} startAtLatest={startAtLatest} />;
}

type CompactTranscriptListProps = Pick<TranscriptListProps, "transcriptItems" | "focusedTranscriptIds"> & {
  readonly canvasId: string;
  readonly startAtLatest: boolean;
};

function CompactTranscriptList({
  canvasId,
  transcriptItems,
  focusedTranscriptIds = [],
  startAtLatest,
}: CompactTranscriptListProps) {
  // With startAtLatest no storage key is given, so no earlier position is kept or looked up, and
  // the first positioning waits until there is a line, as an empty list has no end to scroll to.
  // Otherwise the position is set up at once, under a key of this canvas.
  const { scrollContainerRef, handleStickyScroll } = useStickyScroll({
    scrollDependencies: [transcriptItems],
    ...(!startAtLatest && { storageKey: `sticky-scroll-canvas-${canvasId}-transcripts` }),
    initScrollAtBottom: startAtLatest,
    shouldInitScrollPosition: !startAtLatest || transcriptItems.length > 0,
  });
  const groups = groupTranscriptItems(transcriptItems);
  const focusedIds = new Set(focusedTranscriptIds);
  // Of several focused ids the first decides where to scroll, while all of them are marked.
  const [firstFocusedId = ""] = focusedTranscriptIds;
  return (
    <div className="flex h-full max-h-52 min-h-0 flex-col bg-popover">
      {transcriptItems.length > 0 && (
        <div className="flex h-8 shrink-0 items-center justify-between pr-1 pl-3">
          <h2 className="font-medium text-sm">Transcript</h2>
          <CopyTranscriptButton transcriptItems={transcriptItems} size="iconXs" />
        </div>
      )}
      <section
        ref={scrollContainerRef}
        aria-label="Transcript"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it.
        tabIndex={0}
        onScroll={handleStickyScroll}
        className="posthog-sensitive min-h-0 flex-1 overflow-y-auto px-1 pb-1 text-sm outline-none focus-visible:ring-2 focus-visible:ring-primary focus-visible:ring-inset"
      >
        {groups.length === 0 && (
          <p className="flex h-full items-center justify-center text-muted-foreground">No transcript yet</p>
        )}
        {groups.map(({ item, rawItemIds, isInterim }) => (
          <TranscriptSegmentRow
            key={item.id}
            transcriptItem={item}
            isInterim={isInterim}
            isFocused={rawItemIds.some((id) => focusedIds.has(id))}
            shouldScrollIntoView={rawItemIds.includes(firstFocusedId)}
          />
        ))}
      </section>
    </div>
  );
}
