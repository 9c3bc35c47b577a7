/*
 * Puts upcoming calendar events and the notes of meetings on one page, steered by the search state
 * in the address: text, owner, day and the event whose settings are open. Controls write to it
 * through `changeSearch`, and the hooks below read from it. The text narrows the events among
 * those already loaded, whereas the notes are requested anew. Both hooks return a `section` object
 * to spread into their section, and beside it the flags from which the page decides whether it is
 * empty as a whole.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { useRef } from "react";
import type { ActionItem, CalendarEvent } from "@/api/types";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { useToday } from "@/client/core/ui/use-today";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { Button } from "@/client/kit/buttons/button";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { Icon } from "@/client/kit/icons/icon";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { ScrollShield } from "@/client/kit/lists/scroll-shield";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { meetingDateTime, meetingDays } from "@/client/library/folder/contents/meeting-times";
import { listedCanvases } from "@/client/library/table/listed-canvases";
import { useCalendarConnections } from "@/client/meetings/upcoming/calendars/use-calendar-connections";
import { useMinuteClock } from "@/client/meetings/upcoming/days/minute-clock";
import { userConnectionsQuery } from "@/client/things/connection/connection-queries";
import { ConfiguredEventDialog } from "./configured-event-dialog";
import { MeetingsDateFilter } from "./filters/meetings-date-filter";
import { MeetingsOwnerFilter } from "./filters/meetings-owner-filter";
import { MeetingsEmptyState } from "./meetings-empty-state";
import { MeetingsImportNotice } from "./meetings-import-notice";
import { meetingNotesRequest, meetingsDay } from "./notes/meeting-notes-request";
import { MeetingNotesSection } from "./notes/meeting-notes-section";
import {
  isCalendarNotConnected,
  upcomingCalendarEventsQuery,
} from "./upcoming/upcoming-calendar-events-query";
import { UpcomingMeetingsSection } from "./upcoming/upcoming-meetings-section";
import { useUpcomingMeetingEvents } from "./upcoming/use-upcoming-meeting-events";
import { useMeetingsSearch } from "./use-meetings-search";

const CATEGORY = "meetings-page";
/**
 * One shared array keeps the identity of `events` stable while there is no data. It also tells
 * "nothing loaded" from a loaded but empty list, which is a different array.
 */
const NO_EVENTS: readonly CalendarEvent[] = [];

/** What the calendar brings next, and the notes of past meetings. */
export function MeetingsPage() {
  usePageTitle("Meetings");
  const { search, changeSearch } = useMeetingsSearch();
  const scroller = useRef<HTMLDivElement>(null);
  const takeNotes = useTakeNotes();
  const calendar = useUpcomingCalendar(search.query);
  const notes = useMeetingNotes();
  const day = meetingsDay(search.created_at);
  // The owner filter doesn't count here. A `created_at` that yields no day doesn't either.
  const hasActiveFilters = Boolean(search.query || day);

  // Without a calendar `isLoaded` stays false, so this is false too and the upcoming section
  // remains, where a calendar can be connected.
  const hasNothingToCome = calendar.isLoaded && calendar.upcomingEvents.length === 0;
  const isEmpty = hasNothingToCome && notes.isLoaded && notes.pastOrCurrentCanvases.length === 0;
  // An empty list of one's own offers the first step instead.
  const isEmptyPage = isEmpty && (hasActiveFilters || search.view === "all");

  // The dialog looks its event up among all loaded events and not among those left by the search,
  // so typing a text that doesn't match can't close it. An id that isn't loaded opens nothing. An
  // empty search text is turned into undefined, which takes it out of the search state.
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader>
        <div className="shrink-0">
          <PageHeaderTitle>Meetings</PageHeaderTitle>
        </div>
        <div className="flex min-w-0 items-center gap-2 max-sm:flex-[1_1_0] max-sm:justify-end">
          <ListSearchInput
            placeholder="Search meetings"
            initialValue={search.query}
            onSearch={(query) => changeSearch({ query: query || undefined })}
            isLoading={notes.isAwaited}
            analyticsId="meetings-search"
            analyticsCategory={CATEGORY}
          />
          <Button
            variant="primary"
            size="xs"
            className="shrink-0 gap-1"
            analyticsId="take-meeting-notes"
            analyticsCategory={CATEGORY}
            onClick={takeNotes}
          >
            <Icon name="IconMicrophoneSparkle" size={14} />
            Take notes
          </Button>
        </div>
      </PageHeader>
      <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto px-4.5 pt-6 pb-12">
        <ScrollShield scrollRootRef={scroller} />
        <div className="mx-auto flex w-full max-w-200 flex-col gap-7">
          {/* A search that finds no event doesn't ask for another calendar. */}
          {!isEmptyPage && !(search.query && hasNothingToCome) && (
            <UpcomingMeetingsSection
              {...calendar.section}
              upcomingEvents={calendar.upcomingEvents}
              focusEventId={search.configureEventId}
              onOpenEventSettings={({ id }) => changeSearch({ configureEventId: id })}
            />
          )}
          <section aria-label="Notes" className="flex flex-col gap-2">
            <SectionHeader title="Notes">
              <MeetingsOwnerFilter value={search.view} onChange={(view) => changeSearch({ view })} />
              <MeetingsDateFilter date={day} onChange={(created_at) => changeSearch({ created_at })} />
            </SectionHeader>
            <MeetingsImportNotice />
            {isEmptyPage ? (
              <MeetingsEmptyState hasActiveFilters={hasActiveFilters} />
            ) : (
              <MeetingNotesSection
                {...notes.section}
                pastOrCurrentCanvases={notes.pastOrCurrentCanvases}
                hasActiveFilters={hasActiveFilters}
                scrollRootRef={scroller}
                onCreateMeetingNote={takeNotes}
              />
            )}
          </section>
        </div>
      </div>
      <ConfiguredEventDialog
        event={calendar.events.find(({ id }) => id === search.configureEventId)}
        onClose={() => changeSearch({ configureEventId: undefined })}
      />
    </div>
  );
}

/** Begins notes of a meeting that isn't in the calendar. */
function useTakeNotes(): () => void {
  const { user } = useSession();
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  // The rejection has to be caught here, because `void` drops the promise and nobody else could
  // handle it.
  return () =>
    void createCanvasAndNavigate({
      canvasType: "meeting",
      autoStartRecording: true,
      transcriptionLanguage: user?.effective_transcription_language ?? null,
    }).catch(() => {
      // The user has been told, and can try again.
    });
}

/**
 * Loads the events and derives both the narrowed list and the section's props from them. Action
 * items are gathered from all events, whatever the search text is.
 */
function useUpcomingCalendar(searchText: string | undefined) {
  const { google, outlook, isConnected, isLoadingConnections } = useCalendarConnections();
  const { isLoadingError } = useQuery(userConnectionsQuery);
  // Where the connections can't be read, the answer for the events says whether there is a calendar.
  const mayHaveCalendar = isConnected || isLoadingError;
  // While no calendar is assumed the query is disabled and, without data, counts as pending.
  // `isCalendarEventsLoading` therefore has to be read together with `isCalendarConnected`.
  const query = useQuery({ ...upcomingCalendarEventsQuery(useToday()), enabled: mayHaveCalendar });
  // If a later refetch fails, the earlier data is still here, so `isCalendarEventsError` stays
  // false and the events remain listed.
  const events = query.data?.data ?? NO_EVENTS;
  return {
    events,
    upcomingEvents: useUpcomingMeetingEvents(events, searchText),
    isLoaded: mayHaveCalendar && query.isSuccess,
    section: {
      google,
      outlook,
      isCalendarConnected: mayHaveCalendar,
      isLoadingCalendarConnections: isLoadingConnections,
      isCalendarEventsLoading: query.isPending,
      isCalendarEventsError: query.isError && events === NO_EVENTS,
      isCalendarNotConnectedError: isCalendarNotConnected(query.error),
      calendarEventsError: query.error,
      refetchCalendarEvents: () => void query.refetch(),
      actionItemsByCalendarEventId: actionItemsByEvent(events),
    },
  };
}

/**
 * Maps each event id to the action items of all its canvases in one list: canvases with two items
 * and one item give three. An event without canvases gets an empty list, not a missing entry.
 */
function actionItemsByEvent(events: readonly CalendarEvent[]): ReadonlyMap<string, readonly ActionItem[]> {
  return new Map(
    events.map(({ id, canvases = [] }) => [id, canvases.flatMap(({ action_items = [] }) => action_items)]),
  );
}

/**
 * Loads the notes page by page and holds back those whose event is still ahead. With an event at
 * 10:00, its note is left out at 9:59 and listed from 10:00 on, as the comparison is strict. The
 * clock supplies `now`, so a note can move into the list without a new request.
 */
function useMeetingNotes() {
  const { search } = useMeetingsSearch();
  const now = useMinuteClock();
  // Each change of the search makes another query. The previous pages stand in until its first
  // answer, so the list doesn't blink while somebody types.
  const list = useApiInfiniteQuery(
    "get",
    "/canvas/",
    { params: { query: meetingNotesRequest(search) } },
    { placeholderData: keepPreviousData },
  );
  const allCanvases = listedCanvases(list.data?.pages);
  // What is prepared for a meeting to come stands with its event.
  const pastOrCurrentCanvases = allCanvases.filter(
    (canvas) => !canvas.calendar_event || !(meetingDateTime(canvas) > now),
  );
  // `isPending` covers the first load only. After a changed search the old pages count as data,
  // and `isPlaceholderData` alone shows that the answer is outstanding.
  const isAwaited = list.isPending || list.isPlaceholderData;
  // `isLoaded` waits for the last page, because a first page holding only notes for coming
  // meetings would leave nothing to list although later pages may. Once notes are there,
  // `isFetching` merely says whether more pages are left, so a refresh in the background doesn't
  // show as loading. After an error it follows the real request again, which makes a retry
  // visible.
  return {
    pastOrCurrentCanvases,
    isAwaited,
    isLoaded: list.isSuccess && !list.isPlaceholderData && !list.hasNextPage,
    section: {
      allCanvases,
      groupedCanvases: meetingDays(pastOrCurrentCanvases, now),
      // What is there already stays when it can't be read again.
      isCanvasesError: list.isError && allCanvases.length === 0,
      canvasesError: list.error,
      refetchCanvases: () => void list.refetch(),
      isFetching: isAwaited || list.isError ? list.isFetching : list.hasNextPage,
      hasNextPage: list.hasNextPage,
      isFetchingNextPage: list.isFetchingNextPage,
      fetchNextPage: list.fetchNextPage,
    },
  };
}
