/*
 * Decides what stands in the place of the upcoming events: a skeleton, the invitation to connect a
 * calendar, an error with a retry, the empty state or the events by day. The checks run in that
 * order and the first that holds wins. Once there are events, ShownEvents looks up folders and
 * canvas contents for the page shown and gives each item its share.
 */
import { useQuery } from "@tanstack/react-query";
import type { ActionItem, CalendarEvent } from "@/api/types";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { ErrorState } from "@/client/kit/feedback/error-state";
import type { CalendarConnections } from "./calendars/use-calendar-connections";
import type { EventDayGroup } from "./days/event-days";
import { UpcomingDayGroups } from "./days/upcoming-day-groups";
import type { FolderDetails } from "./row/event-badges";
import { UpcomingMeetingItem } from "./row/upcoming-meeting-item";
import { ConnectCalendarState } from "./states/connect-calendar-state";
import { NoUpcomingEventsState } from "./states/no-upcoming-events";
import { UpcomingMeetingsSkeleton } from "./states/upcoming-meetings-skeleton";
import { useCanvasContents } from "./use-canvas-contents";

interface ShownEventsProps {
  readonly analyticsCategory: string;
  /** Of one page. */
  readonly groupedEvents: readonly EventDayGroup[];
  readonly focusEventId: string | undefined;
  readonly onOpenEventSettings: (event: CalendarEvent) => void;
  readonly actionItemsByCalendarEventId: ReadonlyMap<string, readonly ActionItem[]>;
}

/**
 * Beyond the connections and the state of loading, these are the props that ShownEvents takes;
 * they are gathered in the rest object and passed on whole.
 */
export interface UpcomingMeetingsListProps extends CalendarConnections, ShownEventsProps {
  readonly isLoadingCalendarConnections: boolean;
  readonly isCalendarConnected: boolean;
  readonly isCalendarEventsLoading: boolean;
  readonly isCalendarEventsError: boolean;
  /** The events failed to load because there is no calendar to read. */
  readonly isCalendarNotConnectedError: boolean;
  readonly calendarEventsError: unknown;
  readonly refetchCalendarEvents: () => void;
  /** On any page. */
  readonly hasEvents: boolean;
}

/** The events to come by their days, or why there are none. */
export function UpcomingMeetingsList({
  isLoadingCalendarConnections,
  isCalendarConnected,
  isCalendarEventsLoading,
  isCalendarEventsError,
  isCalendarNotConnectedError,
  calendarEventsError,
  refetchCalendarEvents,
  google,
  outlook,
  hasEvents,
  ...shown
}: UpcomingMeetingsListProps) {
  // Loading events count only while a calendar is connected. Otherwise someone without one could
  // be kept at the skeleton instead of being asked to connect.
  if (isLoadingCalendarConnections || (isCalendarConnected && isCalendarEventsLoading)) {
    return <UpcomingMeetingsSkeleton />;
  }
  // Comes before the general error, because a missing calendar is also a failure to load, and
  // connecting one helps where a retry would not.
  if (!isCalendarConnected || isCalendarNotConnectedError) {
    return (
      <ConnectCalendarState google={google} outlook={outlook} analyticsCategory={shown.analyticsCategory} />
    );
  }
  if (isCalendarEventsError) {
    return (
      <ErrorState
        error={calendarEventsError}
        title="Failed to load meetings"
        onRetry={refetchCalendarEvents}
        analyticsCategory="meetings-error-state"
      />
    );
  }
  // This looks at all pages, not at the groups of the current one.
  return hasEvents ? <ShownEvents {...shown} /> : <NoUpcomingEventsState />;
}

/**
 * A component of its own, so that its queries for folders and canvases start only when there are
 * events to show.
 */
function ShownEvents({
  analyticsCategory,
  groupedEvents,
  focusEventId,
  onOpenEventSettings,
  actionItemsByCalendarEventId,
}: ShownEventsProps) {
  const folderDetailsById = useFolderDetails();
  // The day groups are flattened first, as the hook takes a plain list of events. Turning the page
  // changes the list and with it the canvases asked for.
  const contentOf = useCanvasContents(groupedEvents.flatMap(({ events }) => events));
  return (
    <UpcomingDayGroups
      groupedEvents={groupedEvents}
      renderEvent={(event) => {
        const { hasContent, isLoading } = contentOf(event);
        return (
          <UpcomingMeetingItem
            event={event}
            analyticsCategory={analyticsCategory}
            folderDetailsById={folderDetailsById}
            isFocused={event.id === focusEventId}
            onOpenEventSettings={() => onOpenEventSettings(event)}
            actionItems={actionItemsByCalendarEventId.get(event.id)}
            hasCanvasContent={hasContent}
            isCanvasContentLoading={isLoading}
            showDateTile={false}
          />
        );
      }}
    />
  );
}

/**
 * One shared map, so that items get the same object on each render until the folders arrive.
 */
const NO_FOLDERS: ReadonlyMap<string, FolderDetails> = new Map();

function useFolderDetails(): ReadonlyMap<string, FolderDetails> {
  const { data = NO_FOLDERS } = useQuery({
    ...allFoldersQueryOptions,
    // Restricted folders are left out, so an event kept in one gets no folder details. The rest
    // are keyed by id for a direct lookup by each item.
    select: ({ data: folders }) =>
      new Map(
        folders
          .filter(({ type }) => type !== "restricted")
          .map(({ id, name, icon, icon_url }) => [id, { name, icon, iconUrl: icon_url }]),
      ),
  });
  return data;
}
