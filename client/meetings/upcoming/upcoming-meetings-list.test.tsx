/*
 * Runs the list together with its pager in a real browser page, against a faked service. The
 * Upcoming wrapper joins the two through the paging hook, as the list itself gets only the events
 * of one page. The tests cover the turning of pages, an event with hardly any data, and the states
 * that replace the list.
 */
import { DateTime } from "luxon";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { CalendarEvent, Canvas } from "@/api/types";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { useCalendarConnections } from "./calendars/use-calendar-connections";
import { useUpcomingEventPages } from "./days/use-upcoming-event-pages";
import { UpcomingMeetingsList, type UpcomingMeetingsListProps } from "./upcoming-meetings-list";
import { UpcomingPager } from "./upcoming-pager";

/** Twelve in the next days, each with notes. */
const EVENTS = Array.from({ length: 12 }, (_, index): CalendarEvent => {
  // Four events a day from the day after tomorrow, at 9, 10, 11 and 12 o'clock. Index 5 gives 2 +
  // 1 = 3 days ahead at 9 + 1 = 10 o'clock. None falls on today, which the text "No more events
  // today" relies on.
  const start = DateTime.now()
    .startOf("day")
    .plus({ days: 2 + Math.floor(index / 4), hours: 9 + (index % 4) });
  return {
    id: `event_${index + 1}`,
    title: `Meeting ${index + 1}.`,
    provider: "google",
    start_at: start.toISO(),
    end_at: start.plus({ minutes: 45 }).toISO(),
    canvases: [{ id: `memo_${index + 1}` } as Canvas],
  };
});
/**
 * Shared by the tests of this file, and handed to the list as its settings callback.
 */
const openSettings = vi.fn();

/**
 * The state is spread last, so a test can override any of the defaults, which describe a connected
 * calendar with its events loaded.
 */
function Upcoming({ events, ...state }: Partial<UpcomingMeetingsListProps> & { events: CalendarEvent[] }) {
  const { google, outlook } = useCalendarConnections();
  // The groups go to the list and the rest of the result to the pager.
  const { groupedEvents, ...pages } = useUpcomingEventPages(events);
  return (
    <>
      <UpcomingPager {...pages} analyticsCategory="test" />
      <UpcomingMeetingsList
        {...{ google, outlook, groupedEvents }}
        analyticsCategory="test"
        isLoadingCalendarConnections={false}
        isCalendarConnected
        isCalendarEventsLoading={false}
        isCalendarEventsError={false}
        isCalendarNotConnectedError={false}
        calendarEventsError={undefined}
        refetchCalendarEvents={() => {}}
        hasEvents={events.length > 0}
        focusEventId={undefined}
        onOpenEventSettings={openSettings}
        actionItemsByCalendarEventId={new Map()}
        {...state}
      />
    </>
  );
}

test("events come five at a time, and only the canvases of those are asked for", async () => {
  // The first canvas holds white space only and so counts as empty; the second has text. That is
  // why the first "Draft agenda" button below is enabled and the second is not.
  const { asked } = fakeService({
    "GET /canvas/memo_1": { data: { id: "memo_1", content: " \n" } },
    "GET /canvas/memo_2": { data: { id: "memo_2", content: "# Agenda" } },
  });
  const view = await openView(<Upcoming events={EVENTS} />, { user: {} });
  const next = page.getByRole("button", { name: "Next coming up page" });
  const previous = page.getByRole("button", { name: "Previous coming up page" });
  const rows = page.getByRole("button", { name: /^Meeting \d/ });
  await expect.element(page.getByText("No more events today")).toBeVisible();
  expect(rows.all()).toHaveLength(5);
  await expect.element(previous).toBeDisabled();
  const agendas = page.getByRole("button", { name: "Draft agenda" });
  await expect.element(agendas.nth(0)).toBeEnabled();
  await expect.element(agendas.nth(1)).toBeDisabled();
  // Meeting 6 is the first of the second page, so its canvas must not be asked for yet.
  expect(asked()).not.toContain("GET /canvas/memo_6");

  await next.click();
  await expect.element(page.getByText("No more events today")).not.toBeInTheDocument();
  // Changed settings of the same events leave the page where it is.
  await view.rerender(<Upcoming events={EVENTS.map((event) => ({ ...event }))} />);
  // The rerender passes new objects with the same ids, and the second page must still be there.
  await expect.element(page.getByText("Meeting 6.")).toBeVisible();
  await next.click();
  await expect.element(next).toBeDisabled();
  // Twelve events make pages of 5, 5 and 2.
  expect(rows.all()).toHaveLength(2);
  // Now an event is gone, so the pages start over. Meeting 2 is the first of those left, and it
  // would not be seen on a later page.
  await view.rerender(<Upcoming events={EVENTS.slice(1)} />);
  await expect.element(page.getByText("Meeting 2.")).toBeVisible();
});

test("an event without anything but its time has a row, and its settings open from the keyboard", async () => {
  fakeService();
  const [{ id, provider, start_at, end_at }] = EVENTS as [CalendarEvent];
  // There is no title and no canvases here, and the raw description is a million characters long.
  const bare = { id, provider, start_at, end_at, provider_data: { raw: { description: "x".repeat(1e6) } } };
  await openView(<Upcoming events={[bare]} />, { user: {} });
  // The row's cover button takes the focus before its settings button is used.
  page
    .getByRole("button", { name: /^Untitled meeting/ })
    .element()
    .focus();
  await page.getByRole("button", { name: "Meeting settings" }).click();
  expect(openSettings).toHaveBeenCalledWith(bare);
});

// The events are empty in all four cases, so the second and third also show that their states go
// before "No upcoming events".
test.each([
  ["no calendar is connected", { isCalendarConnected: false }, "Connect Outlook Calendar"],
  ["the service finds no calendar", { isCalendarNotConnectedError: true }, "Connect Google Calendar"],
  ["the events fail to load", { isCalendarEventsError: true }, "Failed to load meetings"],
  ["there are none", {}, "No upcoming events"],
])("when %s, the list says so", async (_, state, text) => {
  fakeService();
  await openView(
    <FeedbackDialogProvider>
      <Upcoming events={[]} {...state} />
    </FeedbackDialogProvider>,
    { user: {} },
  );
  await expect.element(page.getByText(text)).toBeVisible();
});
