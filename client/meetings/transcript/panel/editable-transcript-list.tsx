/*
 * Shows a transcript that can be searched, edited, selected from and deleted from, with the state
 * for search and selection held here and passed down. The items are cut into stretches, and each
 * stretch gets the focus and the match that concern it, so that a change in one place leaves the
 * others alone. Edits and deletions go out through the operations in the props, and new
 * transcriptItems come in from above. Matches and selected lines are derived from those items, so
 * they follow lines that come or go.
 */
import "./transcript.css";
import { type KeyboardEvent, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import type { TranscriptItem } from "@/api/types";
import { useStickyScroll } from "@/client/core/ui/use-sticky-scroll";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { BulkActionBar } from "@/client/kit/table/bulk-action-bar";
import type { CanvasTranscript } from "@/client/meetings/transcript/canvas-transcript-context";
import { CopyTranscriptButton } from "./copy-transcript-button";
import type { TranscriptRowActions } from "./editable-transcript-segment";
import { findInTranscript } from "./find-in-transcript";
import { NOTHING_SELECTED, toggleTranscript } from "./select-transcripts";
import { TranscriptSearch } from "./transcript-search";
import { inStretches, TranscriptStretch } from "./transcript-stretch";
import { useChangeTranscript } from "./use-change-transcript";

/**
 * Both variants take these props, but the compact one reads just the items and the focused ids.
 */
export interface TranscriptListProps {
  readonly transcriptItems: readonly TranscriptItem[];
  readonly focusedTranscriptIds?: readonly string[];
  readonly isRecorded: boolean;
  /** False for those who may only read. */
  readonly canEdit: boolean;
  readonly onUpdateTranscriptItem: CanvasTranscript["updateTranscriptItem"];
  readonly onDeleteTranscriptItem: CanvasTranscript["deleteTranscriptItem"];
  readonly onBulkDeleteTranscriptItems: CanvasTranscript["deleteTranscriptItemsBulk"];
  readonly isMutatingTranscriptItems: boolean;
}

/** A transcript to search and to put right. */
export function EditableTranscriptList({
  transcriptItems,
  focusedTranscriptIds = [],
  isRecorded,
  canEdit,
  isMutatingTranscriptItems,
  ...operations
}: TranscriptListProps) {
  const [term, setTerm] = useState("");
  const [matchIndex, setMatchIndex] = useState(0);
  const matches = findInTranscript(transcriptItems, term);
  // The matches can become fewer while matchIndex stays, as when a line is deleted, so the index
  // is held within them: 4 with three matches left gives 2. With no matches it is 0, and
  // currentMatch is undefined.
  const currentIndex = Math.min(matchIndex, Math.max(0, matches.length - 1));
  const currentMatch = matches[currentIndex];

  const [isSelectMode, setIsSelectMode] = useState(false);
  const [selection, setSelection] = useState(NOTHING_SELECTED);
  // An id can outlive its line in the selection. Filtering the items by it leaves such ids out, so
  // the count and the deletion concern lines that are still there.
  const selected = isSelectMode ? transcriptItems.filter(({ id }) => selection.ids.has(id)) : [];
  // The ids go together with the mode, so the next selection starts from nothing, with no line for
  // Shift to range from.
  const endSelection = () => {
    setIsSelectMode(false);
    setSelection(NOTHING_SELECTED);
  };

  // The toggle reads the items from here instead of closing over them, so that it need not change
  // with every new word. It is written after the render is committed, so a click works with the
  // lines that are on screen.
  const current = useRef(transcriptItems);
  useEffect(() => {
    current.current = transcriptItems;
  }, [transcriptItems]);
  // The same for as long as possible: whatever changes for all rows has all of them drawn again.
  const { onSaveEdit, onDeleteTranscript, deleteSelected } = useChangeTranscript(operations);
  const onToggleSelection: TranscriptRowActions["onToggleSelection"] = (toggle) =>
    setSelection((known) => toggleTranscript(known, current.current, toggle));

  const { scrollContainerRef, handleStickyScroll, isScrollPositionInitialized, scrollToBottom } =
    useStickyScroll({
      scrollDependencies: [transcriptItems],
      shouldInitScrollPosition: transcriptItems.length > 0,
    });
  const showLatest = useEffectEvent(() => {
    // Whoever reads further down stays there.
    if (scrollContainerRef.current?.scrollTop === 0) scrollToBottom("instant");
  });
  // Runs when recording starts or when the position is first set, whichever comes later. Before
  // that a scrollTop of 0 says nothing about where the reader is. As a layout effect it scrolls
  // before the browser paints, so the top does not flash up.
  useLayoutEffect(() => {
    if (isRecorded && isScrollPositionInitialized) showLatest();
  }, [isRecorded, isScrollPositionInitialized]);

  const leaveSelectMode = (event: KeyboardEvent) => {
    // A control inside that has used Escape itself says so with preventDefault, and then the
    // selection stays. Outside select mode the key is left for whatever surrounds the list.
    if (event.key !== "Escape" || event.defaultPrevented || !isSelectMode) return;
    event.preventDefault();
    endSelection();
  };

  // Has to stay below all the hooks, since React needs the same ones called in each render, with
  // lines or without.
  if (transcriptItems.length === 0) {
    return (
      <EmptyState
        icon="IconWaveform"
        title="No transcript yet"
        description="What is said while somebody records shows here."
        className="h-full"
      />
    );
  }
  const focusedIds = new Set(focusedTranscriptIds);
  const [firstFocusedId] = focusedTranscriptIds;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears keys that the controls in it leave over.
    <div className="flex h-full min-h-0 flex-col" onKeyDown={leaveSelectMode}>
      <div className={`${COLUMN_CLASSES} flex shrink-0 items-center gap-1 px-3 py-2`}>
        <TranscriptSearch
          term={term}
          onTermChange={(next) => {
            // A new term is looked at from its first match; the old index would point at an
            // unrelated one.
            setTerm(next);
            setMatchIndex(0);
          }}
          count={matches.length}
          index={currentIndex}
          onIndexChange={setMatchIndex}
        />
        <div className="ml-auto flex shrink-0 items-center gap-1">
          {canEdit && (
            <Button
              variant="ghost"
              size="compact"
              analyticsId="select-transcript-items"
              analyticsCategory="canvas-transcript"
              className="font-normal text-secondary-foreground"
              onClick={() => (isSelectMode ? endSelection() : setIsSelectMode(true))}
            >
              {isSelectMode ? "Done" : "Select"}
            </Button>
          )}
          <CopyTranscriptButton transcriptItems={transcriptItems} size="iconCompact" />
        </div>
      </div>
      <section
        ref={scrollContainerRef}
        aria-label="Transcript"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it.
        tabIndex={0}
        onScroll={handleStickyScroll}
        className="posthog-sensitive @container min-h-0 flex-1 overflow-y-auto outline-none focus-visible:ring-2 focus-visible:ring-primary focus-visible:ring-inset"
      >
        <div className={`${COLUMN_CLASSES} pb-16`}>
          {[...inStretches(transcriptItems)].map(([name, transcripts]) => {
            const has = (id: string | undefined) => transcripts.some((transcript) => transcript.id === id);
            // The set is built anew in the render, so a stretch without a focused line gets
            // undefined instead, which compares as equal the next time and spares its minutes a
            // redraw.
            const isPointedOut = focusedIds.size > 0 && transcripts.some(({ id }) => focusedIds.has(id));
            return (
              <TranscriptStretch
                key={name}
                transcripts={transcripts}
                focusedIds={isPointedOut ? focusedIds : undefined}
                firstFocusedId={isPointedOut && has(firstFocusedId) ? firstFocusedId : undefined}
                canEdit={canEdit}
                selectedIds={isSelectMode ? selection.ids : undefined}
                isMutatingTranscriptItems={isMutatingTranscriptItems}
                searchTerm={term}
                currentMatch={currentMatch && has(currentMatch.transcriptId) ? currentMatch : undefined}
                onSaveEdit={onSaveEdit}
                onDeleteTranscript={onDeleteTranscript}
                onToggleSelection={onToggleSelection}
              />
            );
          })}
        </div>
      </section>
      <BulkActionBar
        selectedCount={selected.length}
        selectedRows={selected}
        anchorRef={scrollContainerRef}
        onClearSelection={() => setSelection(NOTHING_SELECTED)}
        actions={[
          {
            label: "Delete",
            icon: "IconTrashCan",
            variant: "destructiveSubtle",
            disabled: isMutatingTranscriptItems,
            onClick: async (items) => {
              // Select mode ends only after a deletion that succeeded. Otherwise the lines stay
              // selected for another try.
              if (await deleteSelected(items)) endSelection();
            },
          },
        ]}
      />
    </div>
  );
}

/** As wide as the text of a canvas, in the middle. */
const COLUMN_CLASSES = "mx-auto w-full max-w-170";
