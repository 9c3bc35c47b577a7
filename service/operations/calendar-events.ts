/*
 * Lists a person's meetings and stores their settings for them. Listing demands a working
 * calendar, takes the events of the asked period, sorts and pages them, and adds to each the
 * calendar it is in and the canvases this person belongs to. Saving goes by ical_uid rather than
 * by event, and makes its checks before it writes, so a refused request changes nothing.
 */
import type { CalendarEvent } from "@/api/types";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { eventPreferencesAnswer, storeEventPreferences } from "../records/calendar-event-preferences";
import { type CalendarEventRecord, calendarEventAnswer, calendarEvents } from "../records/calendar-events";
import { listedCanvasAnswer } from "../records/canvas-answers";
import { canvasesOfEvent } from "../records/canvases";
import { transcriptionLanguages } from "../records/configuration";
import { accountsOf } from "../records/connection-accounts";
import type { Person } from "../records/people";
import { calendarOf, calendarWithin } from "../rights/calendar-events";
import { folderFor } from "../rights/canvases-and-folders";
import { isMember } from "../rights/levels";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";

const PAGE_SIZE = 50;

export const calendarEventOperations = operations({
  listCalendarEvents({ user, query: { time_min, time_max, size = PAGE_SIZE, after }, store, service }) {
    checkHasCalendar(store, user);
    const placeOf = calendarOf(store, user);
    // The starts are compared as text, which gives the order in time as long as they share one
    // format. A later start on the left gives 1 - 0 = 1 and moves back; equal starts give 0 and
    // keep their order.
    const found = calendarWithin(store, user, Date.parse(time_min), Date.parse(time_max)).sort(
      ({ start_at: one }, { start_at: other }) => Number(one > other) - Number(one < other),
    );
    return page(found, { size, after }, (event) => ({
      ...eventWithCanvases(service, user, event),
      calendar_id: placeOf(event),
    }));
  },

  saveCalendarEventPreferences({ user, body, store }) {
    const placeOf = calendarOf(store, user);
    // One occurrence in a calendar of this person is enough. An event that exists elsewhere gets
    // the same 404 as an unknown one, so the answer doesn't reveal it.
    const isKnown = calendarEvents(store)
      .listBy("ical_uid", body.ical_uid)
      .some((event) => placeOf(event) !== undefined);
    if (!isKnown) throw notFound("Calendar event", "not_found");
    const before = eventPreferencesAnswer(store, user, body.ical_uid);
    // A colleague may have chosen a folder that this person can't open: it stays when they change something else.
    if (body.folder_id && body.folder_id !== before?.folder_id) {
      // Called for its refusal alone: it throws unless this person may edit in the folder.
      folderFor(store, user, body.folder_id, "editor");
    }
    const language = body.transcription_language;
    // Null means that no language is chosen and passes; a code has to match an offered one
    // exactly.
    if (language && !transcriptionLanguages.some(({ code }) => code === language)) {
      throw new ServiceError(422, "Meetings can't be transcribed in this language");
    }
    return { data: storeEventPreferences(store, user, body) };
  },
});

function eventWithCanvases(service: ServiceContext, user: Person, event: CalendarEventRecord): CalendarEvent {
  // Colleagues may have canvases of the same event, so those this person isn't a member of are
  // dropped.
  const canvases = canvasesOfEvent(service.store, event.id).filter((canvas) =>
    isMember(service.store, user, canvas),
  );
  return {
    ...calendarEventAnswer(service, user, event),
    canvases: canvases.map((canvas) => listedCanvasAnswer(service, user, canvas)),
  };
}

function checkHasCalendar(store: Store, user: Person): void {
  const accounts = accountsOf(store, user.id).filter(({ calendars }) => calendars);
  // One working account is enough, even when others are in trouble.
  if (accounts.some(({ trouble }) => !trouble)) return;
  // From here on no account works. With none at all the list is empty and the code is
  // calendar_not_connected; a troubled Outlook account gets its own code, even beside other
  // troubled ones.
  const isOutlookRefused = accounts.some(({ connector_key }) => connector_key === "outlook_calendar");
  throw new ServiceError(400, "Connect a calendar to see your meetings", {
    code: isOutlookRefused ? "outlook_calendar_credentials_invalid" : "calendar_not_connected",
  });
}
