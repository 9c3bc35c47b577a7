/*
 * Runs the whole page in a browser against a fake service whose answers are keyed by method and
 * path. `openMeetings` gives the usual answers and a starting address. The tests then replace
 * entries of `answers` and make the page ask again, mostly by changing the search. An entry has to
 * be replaced before the request it is meant for goes out.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { CalendarEvent } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { MeetingsPage } from "./meetings-page";

const page_info = { has_next_page: false, end_cursor: null };
/**
 * Reckoned from the current time, so that the event is still to come whenever the tests run.
 */
const inAnHour = DateTime.now().plus({ hours: 1 });
const times = { start_at: inAnHour.toISO(), end_at: inAnHour.plus({ minutes: 30 }).toISO() };
const event: CalendarEvent = {
  id: "event_1",
  title: "Launch sync",
  provider: "google",
  ical_uid: "uid_1",
  guests: [{ email: "ben@northwind.example" }],
  ...times,
  period: { type: "time", ...times },
};
/**
 * Titles serve as ids too, so they have to differ within one call.
 */
const notes = (...titles: string[]) => ({
  data: titles.map((title) => ({ id: title, title, type: "out", created_at: "2026-03-03T10:00:00Z" })),
  page_info,
});

const connected = { data: [{ id: "c1", known_listing_id: "google_calendar", connected: true }] };

/**
 * `search` is the query string with its question mark. `connections` may also be a function, which
 * lets a test refuse the request.
 */
async function openMeetings(search = "", connections: unknown = connected) {
  const service = fakeService({
    "GET /connections": connections,
    "GET /calendar/events": { data: [event], page_info },
    "GET /folders": { data: [], page_info },
    "GET /canvas/": notes("Retrospective", "Interview"),
  });
  const view = await openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <MeetingsPage />
      </FeedbackDialogContext>
    </SidebarProvider>,
    { address: `/meetings${search}`, user: {} },
  );
  /** What the list of notes was asked for last. */
  const askedNotes = () =>
    new URL(service.requests.findLast(({ url }) => url.includes("/canvas/"))?.url ?? "http://none")
      .searchParams;
  return { ...service, ...view, askedNotes };
}

/**
 * `exact` matters for plain strings only; a regular expression matches as it is written.
 */
const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
const note = (name: string) => page.getByRole("link", { name, exact: true });

test("notes stay in sight until those that are searched for are there", async () => {
  const { answers, askedNotes } = await openMeetings();
  await expect.element(note("Interview")).toBeVisible();
  // This needs no polling: a visible note means that its request has already gone out.
  expect([askedNotes().get("canvas_type"), askedNotes().get("view")]).toEqual(["meeting", "involved"]);

  // The stand-by function is replaced by the promise's resolver once the page asks, which lets the
  // test hold the answer back and look at the page meanwhile.
  let answer = (_found: Response) => {};
  answers["GET /canvas/"] = () => new Promise<Response>((resolve) => (answer = resolve));
  await page.getByRole("searchbox").fill("retro");
  await expect.poll(() => askedNotes().get("query")).toBe("retro");
  // The new search is under way but unanswered here, so this note can only come from the previous
  // list.
  await expect.element(note("Interview")).toBeVisible();
  answer(Response.json(notes("Retrospective")));
  await expect.element(note("Interview")).not.toBeInTheDocument();
  await expect.element(note("Retrospective")).toBeVisible();
});

test("notes begun just now are listed, those prepared for a meeting to come aren't yet", async () => {
  const { answers } = await openMeetings("?query=none");
  const created_at = DateTime.now().plus({ seconds: 30 }).toISO();
  // Both notes have a creation time half a minute ahead. "Begun" is listed all the same because it
  // has no calendar event; "Prepared" gets one that starts in an hour.
  const [begun, prepared] = notes("Begun", "Prepared").data.map((one) => ({ ...one, created_at }));
  answers["GET /canvas/"] = { data: [begun, { ...prepared, calendar_event: event }], page_info };
  // The fake answer doesn't depend on the text. Typing merely changes the search, so that the page
  // asks again.
  await page.getByRole("searchbox").fill("e");
  await expect.element(note("Begun")).toBeVisible();
  await expect.element(note("Prepared")).not.toBeInTheDocument();
});

test("a search that finds neither events nor notes says so once, and failed notes can be asked for again", async () => {
  const { answers } = await openMeetings("?query=zzz");
  await expect.element(note("Interview")).toBeVisible();
  answers["GET /canvas/"] = notes();
  await page.getByRole("searchbox").fill("zz");
  await expect.element(page.getByRole("heading", { name: "No meetings found" })).toBeVisible();
  await expect.element(page.getByText("Upcoming", { exact: true })).not.toBeInTheDocument();

  // "launch" matches the event's title, so the event has to stay in sight while the notes alone
  // report their failure.
  answers["GET /canvas/"] = () => refuse(500, "The service is busy");
  await page.getByRole("searchbox").fill("launch");
  await expect.element(page.getByRole("heading", { name: "Failed to load meetings" })).toBeVisible();
  await expect.element(button(/^Launch sync/)).toBeVisible();
  answers["GET /canvas/"] = notes("Launch plan");
  await button("Try again").click();
  await expect.element(note("Launch plan")).toBeVisible();
});

test("a picked day narrows the notes to it, and picked again it lets go of them", async () => {
  const { askedNotes, address } = await openMeetings("?created_at=2026-03-03T10:00:00Z");
  await button("Date: Mar 3").click();
  await page.getByRole("button", { name: /March 5th/ }).click();
  await expect.element(button("Date: Mar 5")).toBeVisible();
  // The request's times are read in the local zone, so the expected hours hold wherever the test
  // runs. A missing parameter becomes an invalid date, which fails the comparison instead of
  // throwing.
  const local = (name: string) => DateTime.fromISO(askedNotes().get(name) ?? "").toFormat("d HH:mm");
  await expect.poll(() => [local("meeting_from"), local("meeting_to")]).toEqual(["5 00:00", "5 23:59"]);
  await button("Date: Mar 5").click();
  await page.getByRole("button", { name: /March 5th/ }).click();
  await expect.poll(address).toBe("/meetings");
  // The calendar stays open after the day is let go, unlike after picking one.
  await expect.element(page.getByRole("button", { name: /March 5th/ })).toBeVisible();
});

test("an address opens an event's settings, and keeps the rest once they are closed", async () => {
  const { address } = await openMeetings("?view=all&configureEventId=event_1");
  const dialog = page.getByRole("dialog", { name: 'Settings for "Launch sync"' });
  await dialog.getByRole("button", { name: "Cancel" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  // Only `configureEventId` may go; the owner filter has to survive the closing.
  expect(address()).toBe("/meetings?view=all");
  await button("Meeting settings").click();
  await expect.element(dialog).toBeVisible();
});

test("events are asked for only where there may be a calendar", async () => {
  // The connection is listed but lacks `connected`, so it doesn't count as a calendar.
  const { asked } = await openMeetings("", { data: [{ id: "c1", known_listing_id: "google_calendar" }] });
  await expect.element(page.getByText("Connect Google Calendar")).toBeVisible();
  // The prompt above shows that the connections have been dealt with, so a request for events
  // would have been recorded by now.
  expect(asked()).not.toContain("GET /calendar/events");
});

test("events are shown also when nobody can say which calendars are connected", async () => {
  await openMeetings("", () => refuse(500));
  await expect.element(button(/^Launch sync/)).toBeVisible();
});

test("whoever doesn't want to import notes isn't asked again", async () => {
  const { rerender } = await openMeetings();
  await expect.element(page.getByRole("link", { name: "Import meetings" })).toBeVisible();
  await button("Dismiss").click();
  // This takes the page away, so what is checked next is what was stored and not what is on the
  // screen.
  await rerender(null);
  expect(localStorage.getItem("meetings-import-notice-dismissed")).toBe("true");
});
