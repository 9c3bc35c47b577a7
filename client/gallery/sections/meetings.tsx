/*
 * Runs the upcoming-meetings components on invented events, with no event request made here. The
 * events are built once, relative to the moment the module loads; useUpcomingEventPages turns them
 * into groups for the list and paging values for the pager. The calendar connections come from the
 * real hook, and its google and outlook values are shared by the list, the connect state and the
 * connect menu. The remaining specimens show loading and empty states.
 */
import { DateTime } from "luxon";
import type { CalendarEvent } from "@/api/types";
import { Specimen } from "@/client/gallery/specimen";
import { ConnectCalendarMenu } from "@/client/meetings/upcoming/calendars/connect-calendar-menu";
import { useCalendarConnections } from "@/client/meetings/upcoming/calendars/use-calendar-connections";
import { useUpcomingEventPages } from "@/client/meetings/upcoming/days/use-upcoming-event-pages";
import { useNextMeetingToday } from "@/client/meetings/upcoming/next/use-next-meeting-today";
import { ConnectCalendarState } from "@/client/meetings/upcoming/states/connect-calendar-state";
import { NoUpcomingEventsState } from "@/client/meetings/upcoming/states/no-upcoming-events";
import { UpcomingMeetingsSkeleton } from "@/client/meetings/upcoming/states/upcoming-meetings-skeleton";
import { UpcomingMeetingsList } from "@/client/meetings/upcoming/upcoming-meetings-list";
import { UpcomingPager } from "@/client/meetings/upcoming/upcoming-pager";

const CATEGORY = "gallery";
/**
 * Spread into each user_preferences below, because event merges only at the top level and a
 * partial object would lack these two fields.
 */
const USUAL = { mute_notifications: false, auto_record: false };
const ana = { id: "ana", full_name: "Ana Ruiz" };
const ben = { id: "ben", full_name: "Ben Okafor" };
const mila = { id: "mila", full_name: "Mila Novak" };
const jonas = { id: "jonas", full_name: "Jonas Berg" };
/**
 * Keyed by event id, so these three items, one of them accepted, belong to event 3, which the list
 * also focuses. The cast to never switches off type checking for the sample items.
 */
const PROGRESS = new Map([["3", [{ result: { status: "accepted" } }, {}, {}] as never]]);

/**
 * Fixed at load, so the meetings don't move as time passes. Event 1 began 10 minutes earlier and,
 * at 45 minutes long, has 35 left; event 2 starts 8 minutes later. The people and USUAL must stand
 * above this point, since the array is built at once, while the function event is hoisted and may
 * come later.
 */
const now = DateTime.now();
const events: readonly CalendarEvent[] = [
  event("1", "Launch sync", now.minus({ minutes: 10 }), {
    guests: [{ email: "ana@example.com", user: ana }],
    provider_data: { raw: { hangoutLink: "https://meet.example/1" } },
  }),
  event("2", "Interview: Jonas Berg", now.plus({ minutes: 8 }), {
    user_preferences: { ...USUAL, folder_id: "none" },
  }),
  event("3", "Pricing with Halden Freight", now.plus({ days: 1 }), {
    guests: [ana, ben].map((user) => ({ email: null, user })),
    user_preferences: { ...USUAL, auto_record: true, transcription_language: "de" },
  }),
  event(
    "4",
    "All hands, with the numbers of the quarter and whoever is new",
    now.plus({ days: 1, hours: 2 }),
    {
      guests: [ana, ben, mila, jonas].map((user) => ({ email: null, user })),
      user_preferences: { ...USUAL, mute_notifications: true },
    },
  ),
  event("5", null, now.plus({ days: 40 })),
  event("6", "Retrospective", now.plus({ days: 41 })),
];

function Meetings() {
  const calendars = useCalendarConnections();
  const { google, outlook } = calendars;
  // The groups go to the list and everything else the hook returns goes to the pager. Reset is
  // disabled while there is no previous page.
  const { groupedEvents, ...pages } = useUpcomingEventPages(events);
  // Leaves out event 1, which is already running, so the search begins with event 2. Close to
  // midnight event 2 falls on the next day.
  const next = useNextMeetingToday(events.slice(1), true);
  return (
    <>
      <Specimen title="Meetings to come" className="block">
        <UpcomingPager {...pages} analyticsCategory={CATEGORY} isResetDisabled={!pages.hasPrev} />
        <UpcomingMeetingsList
          analyticsCategory={CATEGORY}
          {...{ google, outlook, groupedEvents }}
          isLoadingCalendarConnections={false}
          isCalendarConnected
          isCalendarEventsLoading={false}
          isCalendarEventsError={false}
          isCalendarNotConnectedError={false}
          calendarEventsError={undefined}
          refetchCalendarEvents={() => {}}
          hasEvents
          focusEventId="3"
          onOpenEventSettings={() => {}}
          actionItemsByCalendarEventId={PROGRESS}
        />
      </Specimen>
      <Specimen title="The next one today">
        {next ? `${next.event.title} ${next.timeLabel}` : "None"}
      </Specimen>
      <Specimen title="While they load" className="block">
        <UpcomingMeetingsSkeleton />
      </Specimen>
      <Specimen title="Nothing to come" className="block">
        <NoUpcomingEventsState />
      </Specimen>
      <Specimen title="No calendar" className="grid">
        <ConnectCalendarState {...{ google, outlook }} analyticsCategory={CATEGORY} />
        <div>
          <ConnectCalendarMenu
            {...{ google, outlook }}
            isLoading={calendars.isLoading}
            analyticsCategory={CATEGORY}
          />
        </div>
      </Specimen>
    </>
  );
}

/**
 * Builds a 45-minute event and lets rest override any field, because it is spread last. A start of
 * 09:50 at UTC+2 gives 07:50Z and 08:35Z. toISO returns null for an invalid time, which becomes an
 * empty string here.
 */
function event(
  id: string,
  title: string | null,
  start: DateTime,
  rest: Partial<CalendarEvent> = {},
): CalendarEvent {
  const [start_at, end_at] = [start, start.plus({ minutes: 45 })].map((time) => time.toUTC().toISO() ?? "");
  const period = { type: "time", start_at, end_at } as const;
  return { id, title, provider: "google", start_at: start_at ?? "", end_at: end_at ?? "", period, ...rest };
}

export default { title: "Meetings", view: Meetings };
