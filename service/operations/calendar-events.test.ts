/*
 * Runs the calendar operations end to end against one service started for the whole suite, from
 * listing events to settings, canvases and the sample calendar. The tests share that service's
 * store, and what one changes stays for those after it. So the test that hides calendars ends by
 * choosing Ana's again, and the one that fills the calendar for a later day comes last. Two
 * helpers read events through the API as a given person, so expectations see what that person
 * would get.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { CalendarEvent } from "@/api/types";
import { createClock } from "@/shared/clock";
import { DAY_MS } from "@/shared/durations";
import { instructionsFor } from "../assistant/model/instructions";
import type { Turn } from "../assistant/turn";
import { chats } from "../records/chats";
import { connectionAccounts } from "../records/connection-accounts";
import { people } from "../records/people";
import { fillCalendar } from "../samples/sample-events";
import { startTestService, type TestService } from "../testing";

const ANA_ACCOUNT = "native_google_calendar_user_ana";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
  // Ben's record below is this one with another id and owner, so both accounts name the same
  // calendars. Without Ana's account nothing here could work, so setup stops at once.
  const account = connectionAccounts(service.store).get(ANA_ACCOUNT);
  if (!account) throw new Error("Ana has no calendar");
  // Ben, who is invited to what Ana plans, has connected his too.
  connectionAccounts(service.store).put({ ...account, id: "ben_calendar", user_id: "user_ben" });
});
afterAll(() => service.stop());

/**
 * The window opens at the service's own clock, not the machine's, and closes the given number of
 * days later. A refused request has no data and comes back as an empty list, too.
 */
async function eventsOf(personId: string, days = 14): Promise<CalendarEvent[]> {
  const now = service.clock.now();
  const query = {
    time_min: new Date(now).toISOString(),
    time_max: new Date(now + days * DAY_MS).toISOString(),
  };
  const { data } = await service.as(personId).GET("/calendar/events", { params: { query } });
  return data?.data ?? [];
}

/**
 * For a series this gives the first occurrence of the next 14 days, because the answer is sorted
 * by start. A missing title throws here, so the test fails with its name rather than on an
 * undefined event.
 */
async function eventOf(personId: string, title: string): Promise<CalendarEvent> {
  const event = (await eventsOf(personId)).find((one) => one.title === title);
  if (!event) throw new Error(`${title} isn't in the calendar`);
  return event;
}

test("a calendar tells what runs, what comes soon and what lasts all day, in the order of the day", async () => {
  const events = await eventsOf("user_ana");
  const now = service.clock.now();
  const starts = events.map(({ start_at }) => Date.parse(start_at));
  // toSorted sorts a copy, so the starts stay in the order the service gave them and the
  // comparison means something.
  expect(starts).toEqual(starts.toSorted((one, other) => one - other));
  expect(events.some(({ period }) => period?.type === "full_day")).toBe(true);
  // Only an empty guest list counts; an event without the field gives undefined and doesn't match.
  expect(events.some(({ guests }) => guests?.length === 0)).toBe(true);
  expect(events.filter(({ is_recurring }) => is_recurring).length).toBeGreaterThan(1);
  // Days that last from midnight are left out, because one of them could have begun before now and
  // pass for a running meeting.
  const timed = events
    .filter(({ period }) => period?.type === "time")
    .map(({ start_at }) => Date.parse(start_at));
  // The window opens at now, yet an event that began earlier is listed, since it is still running.
  expect(timed.some((start) => start <= now)).toBe(true);
  // 10 * 60_000 is 600,000 ms, so some meeting has to begin within the next ten minutes.
  expect(timed.some((start) => start > now && start < now + 10 * 60_000)).toBe(true);
});

test("without a calendar, the answer says that one has to be connected", async () => {
  // Fixed dates will do: the operation looks for a connected calendar before it reads the range.
  const query = { time_min: "2027-01-01T00:00:00Z", time_max: "2027-01-02T00:00:00Z" };
  const { error } = await service.as("user_mila").GET("/calendar/events", { params: { query } });
  expect(error).toMatchObject({ code: "calendar_not_connected" });
});

test("only the calendars that somebody chose are listed", async () => {
  // Each call replaces the whole selection, so a calendar that isn't named is no longer chosen.
  const choose = (...calendar_ids: string[]) =>
    service.as("user_ana").PUT("/calendar/configured_calendars", {
      params: { query: { account_id: ANA_ACCOUNT } },
      body: { calendar_ids },
    });
  await choose("calendar_rooms");
  expect(await eventsOf("user_ana")).toEqual([]);
  // Besides proving that events return, this leaves Ana's calendar chosen for the tests below,
  // which look up her meetings by title.
  await choose("calendar_ana");
  expect(await eventsOf("user_ana")).not.toEqual([]);
});

test("settings hold for every occurrence, and what is shared holds for colleagues too", async () => {
  const { ical_uid } = await eventOf("user_ana", "Planning for the week");
  // A save sends the full set of settings, so a field that a test doesn't name goes back to the
  // value here instead of keeping the stored one.
  const defaults = {
    ical_uid: ical_uid ?? "",
    mute_notifications: false,
    auto_record: false,
    transcription_language: null,
    custom_prompt: null,
    folder_id: null,
  };
  const save = (personId: string, changes: object) =>
    service.as(personId).POST("/calendar/event-preferences", { body: { ...defaults, ...changes } });
  // Gives the settings as they appear on each occurrence in the window, matched by ical_uid, since
  // the occurrences of a series have it in common.
  const stored = async (personId: string) =>
    (await eventsOf(personId))
      .filter((event) => event.ical_uid === ical_uid)
      .map(({ user_preferences }) => user_preferences);

  const shared = { transcription_language: "de", folder_id: "folder_product" };
  await save("user_ana", { ...shared, mute_notifications: true });
  const anas = await stored("user_ana");
  // With a single occurrence the loop below would prove nothing about the series.
  expect(anas.length).toBeGreaterThan(1);
  for (const one of anas) expect(one).toMatchObject({ ...shared, mute_notifications: true });
  // Ben has saved nothing himself: he sees Ana's language and folder, while muting stays her own
  // choice.
  for (const one of await stored("user_ben"))
    expect(one).toMatchObject({ ...shared, mute_notifications: false });

  // Three refusals with different causes: a folder that can't be found, a language that isn't
  // offered, and a meeting that is in no calendar of Mila's.
  expect((await save("user_ana", { folder_id: "folder_none" })).response.status).toBe(404);
  expect((await save("user_ana", { transcription_language: "xx" })).response.status).toBe(422);
  expect((await save("user_mila", { auto_record: true })).response.status).toBe(404);

  // Saving only defaults clears the settings, shared ones included. The set folds equal nulls into
  // one, so a single settings object left on any occurrence of either person would show up beside
  // it.
  await save("user_ana", {});
  expect(new Set([...(await stored("user_ana")), ...(await stored("user_ben"))])).toEqual(new Set([null]));
});

test("notes of a meeting are shared with the colleagues invited, and everybody has one canvas of their own", async () => {
  const { id } = await eventOf("user_ana", "Roadmap review");
  // The same request for whoever is named, so the answers below differ only by who asks and what
  // exists already.
  const take = (personId: string) =>
    service.as(personId).POST("/canvas/", {
      body: { calendar_event_id: id, shared_with_calendar_guests: true, default_chat_mode: "read_write" },
    });
  const first = (await take("user_ana")).data?.data;
  expect(first).toMatchObject({
    canvas_type: "meeting",
    title: "Roadmap review",
    calendar_event: { id, calendar_id: "calendar_ana" },
    shared_with_calendar_guests: true,
  });
  // Ben finds Ana's canvas on his own view of the event, because she shared it with the guests.
  expect((await eventOf("user_ben", "Roadmap review")).canvases?.map((canvas) => canvas.id)).toEqual([
    first?.id,
  ]);

  // A second canvas by the same person is refused, and the answer carries the id of the first, so
  // a client can open that one.
  const again = await take("user_ana");
  expect(again.response.status).toBe(409);
  expect(again.error).toMatchObject({ data: { canvas_id: first?.id } });

  // The limit counts per person: Ana's canvas doesn't keep Ben from having his own.
  expect((await take("user_ben")).response.status).toBe(200);
  // Whoever only reads the notes has no settings of the meeting to change.
  const params = { path: { canvas_id: first?.id ?? "" } };
  const permissions = [{ grantee_type: "user", grantee_user_id: "user_mila", permission_level: "viewer" }];
  await service.as("user_ana").PATCH("/canvas/{canvas_id}", { params, body: { permissions } as never });
  const read = await service.as("user_mila").GET("/canvas/{canvas_id}", { params });
  expect(read.data?.data.calendar_event).toMatchObject({ id });
  // Mila sees which meeting the notes belong to, but without calendar_id, as the event is in no
  // calendar of hers.
  expect(read.data?.data.calendar_event?.calendar_id).toBeUndefined();

  // Whoever isn't invited neither learns of the meeting nor writes about it.
  expect((await take("user_ana_halden")).response.status).toBe(404);
});

test("the assistant learns how the guests want the notes of their meeting", async () => {
  const { id, ical_uid } = await eventOf("user_ana", "Design review");
  const custom_prompt = "Begin with the decisions.";
  const choice = {
    mute_notifications: false,
    auto_record: false,
    transcription_language: null,
    folder_id: null,
  };
  await service
    .as("user_ana")
    .POST("/calendar/event-preferences", { body: { ...choice, ical_uid: ical_uid ?? "", custom_prompt } });
  const { data } = await service.as("user_ana").POST("/canvas/", { body: { calendar_event_id: id } });
  const chat = chats(service.store).get(data?.data.default_chat?.id ?? "");
  const asker = people(service.store).get("user_ana");
  // Only the three members given here stand behind the cast, so the compiler won't notice when
  // instructionsFor starts to read another one; it has to be added by hand.
  const turn = { service, chat: () => chat, asker: () => asker } as unknown as Turn;
  expect(instructionsFor(turn)).toContain(custom_prompt);
});

test("a calendar is filled again only once everything in it is over", async () => {
  const ana = { id: "user_ana", organization_id: "org_northwind", email: "ana.ruiz@northwind.example" };
  // The cast stands in for a full person record; fillCalendar gets no more than the id,
  // organization and email.
  const person = { ...ana } as Parameters<typeof fillCalendar>[1];
  const before = await eventsOf("user_ana", 60);
  // The clock hasn't moved and meetings are still ahead, so this second call must add nothing.
  fillCalendar(service, person);
  expect(await eventsOf("user_ana", 60)).toHaveLength(before.length);
  const later = service.clock.now() + 10 * DAY_MS;
  // The spread swaps the clock for this call alone and keeps the same store. The service itself
  // stays in the present, so the 60 days read below cover both the old events and the new ones.
  fillCalendar({ ...service, clock: createClock(() => later) }, person);
  const events = await eventsOf("user_ana", 60);
  const running = events.filter(({ title }) => title === "Roadmap review");
  // The limit lies nine days from now. The meeting of the first filling starts before it and gives
  // false, the one filled for day ten starts after it and gives true; two entries also show that
  // it was added just once.
  expect(running.map(({ start_at }) => Date.parse(start_at) > later - DAY_MS)).toEqual([false, true]);
  // Both fillings lay out recurring meetings. If the later one repeated an occurrence that was
  // there already, its start would appear twice and the set would be smaller than the list.
  const planned = events.filter(({ is_recurring }) => is_recurring).map(({ start_at }) => start_at);
  expect(new Set(planned).size).toBe(planned.length);
});
