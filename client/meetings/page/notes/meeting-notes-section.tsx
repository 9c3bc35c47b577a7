/*
 * Shows the notes of past meetings by day, with the days bundled into months and a loader for
 * further pages below. MeetingNotesSection keeps the paging props for that loader and passes the
 * rest to Notes, which picks one view in a fixed order: error, spinner or empty state, then the
 * list. For the list, dayHeight and heightUnseen give the browser an estimated size for what it
 * hasn't drawn. Nothing is fetched or stored here; data and handlers come in through props.
 */
import type { CSSProperties, RefObject } from "react";
import type { Canvas } from "@/api/types";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { type MeetingDay, meetingDateTime } from "@/client/library/folder/contents/meeting-times";
import { sum } from "@/shared/plain-values";
import { MeetingNoteRow } from "./meeting-note-row";

/**
 * Estimates that have to follow the real sizes of the header, the gap-4 between days and the rows.
 * If they drift apart, the scroll height jumps when a block is first drawn.
 */
const DAY_TITLE_PX = 28;
const DAY_GAP_PX = 16;
const ROW_PX = 48;

interface MeetingNotesSectionProps extends NotesProps {
  /** Loaded notes, those of meetings to come included. */
  readonly allCanvases: readonly Canvas[];
  readonly hasNextPage: boolean;
  readonly isFetchingNextPage: boolean;
  readonly fetchNextPage: () => Promise<unknown>;
  readonly scrollRootRef: RefObject<HTMLElement | null>;
}

interface NotesProps {
  readonly isCanvasesError: boolean;
  readonly canvasesError: unknown;
  readonly refetchCanvases: () => void;
  readonly pastOrCurrentCanvases: readonly Canvas[];
  readonly isFetching: boolean;
  readonly hasActiveFilters: boolean;
  readonly groupedCanvases: readonly MeetingDay<Canvas>[];
  readonly onCreateMeetingNote: () => void;
}

/** The notes of past meetings by their days, or why there are none. */
export function MeetingNotesSection({
  allCanvases,
  hasNextPage,
  isFetchingNextPage,
  fetchNextPage,
  scrollRootRef,
  ...notes
}: MeetingNotesSectionProps) {
  // The loader depends on all loaded notes, not on the past ones. When the loaded pages hold
  // nothing but meetings to come, Notes has no rows to show, yet older pages must still be
  // reachable.
  return (
    <>
      <Notes {...notes} />
      {allCanvases.length > 0 && (
        <InfiniteListLoader {...{ hasNextPage, isFetchingNextPage, fetchNextPage, scrollRootRef }} />
      )}
    </>
  );
}

function Notes({
  isCanvasesError,
  canvasesError,
  refetchCanvases,
  pastOrCurrentCanvases,
  isFetching,
  hasActiveFilters,
  groupedCanvases,
  onCreateMeetingNote,
}: NotesProps) {
  // Comes first, so an error takes the place of notes that are already loaded. The retry button
  // learns from isFetching that another try is under way.
  if (isCanvasesError) {
    return (
      <ErrorState
        error={canvasesError}
        title="Failed to load meetings"
        onRetry={refetchCanvases}
        isRetrying={isFetching}
        analyticsCategory="meetings-error-state"
      />
    );
  }
  if (pastOrCurrentCanvases.length === 0) {
    // An empty list isn't final while fetching goes on. The spinner's fade waits 300 ms, so a
    // quick answer shows none of it.
    return isFetching ? (
      <div className="flex justify-center py-10 transition-opacity delay-300 starting:opacity-0">
        <Spinner size="sm" />
      </div>
    ) : (
      <NoNotes hasActiveFilters={hasActiveFilters} onCreateMeetingNote={onCreateMeetingNote} />
    );
  }
  // A month with one day of 3 meetings and one of 1 is taken to be 172 + 76 + 16 = 264 px high:
  // there is one gap fewer than there are days.
  return (
    <div className="flex flex-col gap-4">
      {[...daysByMonth(groupedCanvases)].map(([month, days]) => (
        <div
          key={month}
          className="flex flex-col gap-4 [content-visibility:auto]"
          style={heightUnseen(sum(days.map(dayHeight)) + DAY_GAP_PX * (days.length - 1))}
        >
          {days.map((day) => (
            <section
              key={day.label}
              aria-label={day.label}
              className="[content-visibility:auto]"
              style={heightUnseen(dayHeight(day))}
            >
              <SectionHeader title={day.label} className="px-2 text-secondary-foreground" />
              {day.meetings.map((canvas) => (
                <MeetingNoteRow key={canvas.id} canvas={canvas} />
              ))}
            </section>
          ))}
        </div>
      ))}
    </div>
  );
}

/**
 * Only months and days in sight are drawn. Were it each row by itself, the browser would go through all of them for
 * every letter that is typed anywhere on the page.
 */
function daysByMonth(days: readonly MeetingDay<Canvas>[]): ReadonlyMap<string, MeetingDay<Canvas>[]> {
  const months = new Map<string, MeetingDay<Canvas>[]>();
  for (const day of days) {
    // The first meeting stands for its whole day. A day without meetings has no date to read and
    // goes under the empty key. With the year in the key, the same month of two years stays apart.
    const month = day.meetings[0] ? meetingDateTime(day.meetings[0]).toFormat("yyyy-MM") : "";
    const known = months.get(month);
    if (known) known.push(day);
    else months.set(month, [day]);
  }
  // A Map is read in the order of insertion, so months and their days keep the order in which they
  // were given.
  return months;
}

/**
 * Three meetings make 28 + 48 * 3 = 172 px.
 */
function dayHeight({ meetings }: MeetingDay<Canvas>): number {
  return DAY_TITLE_PX + ROW_PX * meetings.length;
}

/** What counts as the height until it has been drawn once. */
function heightUnseen(px: number): CSSProperties {
  return { containIntrinsicHeight: `auto ${px}px` };
}

function NoNotes({
  hasActiveFilters,
  onCreateMeetingNote,
}: Pick<NotesProps, "hasActiveFilters" | "onCreateMeetingNote">) {
  // With a filter on, an empty list doesn't mean that the user has no notes, so the offer to take
  // a first one is left out.
  if (hasActiveFilters) {
    return (
      <EmptyState
        icon="IconNotepad"
        title="No meeting notes for this filter"
        description="Try another date or search term."
        className="min-h-60"
      />
    );
  }
  return (
    <EmptyState
      icon="IconNotepad"
      title="Take your first note"
      description="Your meeting notes will appear here."
      className="min-h-60"
    >
      <Button
        variant="primary"
        size="sm"
        analyticsId="create-first-meeting-note"
        analyticsCategory="meetings-page"
        onClick={onCreateMeetingNote}
      >
        <Icon name="IconMicrophoneSparkle" />
        Take notes
      </Button>
    </EmptyState>
  );
}
