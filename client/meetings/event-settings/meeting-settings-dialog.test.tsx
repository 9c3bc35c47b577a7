/*
 * Runs the settings dialog in a browser against a fake service and a fake desktop host.
 * `openSettings` shows one event, and the tests then change fields, save, and look at what was
 * sent, whether the dialog closed and what is still entered.
 */
import "@/client/testing/desktop-host";
import { useQuery } from "@tanstack/react-query";
import { getDefaultStore } from "jotai";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { CalendarEvent, CalendarEventPreferencesUpdate } from "@/api/types";
import { featuresConfigAtom } from "@/client/core/features/features-store";
import { upcomingCalendarEventsQuery } from "@/client/meetings/page/upcoming/upcoming-calendar-events-query";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { MeetingSettingsDialog } from "./meeting-settings-dialog";

desktopHost.answer("get-access-token", () => "token");

const SAVE = "POST /calendar/event-preferences";
/**
 * Made once, so that each render of `Settings` asks with the same date.
 */
const today = new Date();
/**
 * Clearing the form changes each of these preferences but `auto_record`, which is false already.
 */
const event: CalendarEvent = {
  id: "event_1",
  title: "Launch sync",
  provider: "google",
  start_at: "2027-03-03T10:00:00Z",
  end_at: "2027-03-03T10:45:00Z",
  ical_uid: "uid_1",
  is_recurring: true,
  user_preferences: {
    mute_notifications: true,
    auto_record: false,
    transcription_language: "de",
    custom_prompt: "Names first",
    folder_id: "visits",
  },
};

const close = vi.fn();

/** As a page does it, the dialog shows the event that was loaded last. */
function Settings() {
  const { data } = useQuery(upcomingCalendarEventsQuery(today));
  // Nothing is shown until the events are there, so the dialog starts with loaded preferences.
  const [shown] = data?.data ?? [];
  return shown && <MeetingSettingsDialog event={shown} open onOpenChange={close} />;
}

async function openSettings(of: CalendarEvent = event) {
  // The mock is shared by the tests, so calls from an earlier one have to go.
  close.mockClear();
  const sent: CalendarEventPreferencesUpdate[] = [];
  const page_info = { has_next_page: false, end_cursor: null };
  const service = fakeService({
    "GET /calendar/events": { data: [of], page_info },
    "GET /folders": { data: [{ id: "visits", name: "Visits", parent_id: null }], page_info },
    [SAVE]: async (request: Request) => {
      const body = (await request.json()) as CalendarEventPreferencesUpdate;
      sent.push(body);
      // From here on the list answers with what was saved, so the reload after a save brings the
      // new preferences.
      service.answers["GET /calendar/events"] = { data: [{ ...of, user_preferences: body }], page_info };
      return Response.json({ data: body });
    },
  });
  const view = await openView(<Settings />, { user: { effective_transcription_language: "en" } });
  offerLanguages();
  await expect.element(page.getByRole("dialog", { name: `Settings for "${of.title}"` })).toBeVisible();
  return { ...service, ...view, sent };
}

function offerLanguages(): void {
  const transcriptionLanguages = [
    { code: "en", name: "English" },
    { code: "de", name: "German" },
  ];
  // Replaces only the languages and keeps the other features in the snapshot.
  getDefaultStore().set(featuresConfigAtom, ({ snapshot, ...state }) => ({
    ...state,
    snapshot: { ...snapshot, transcriptionLanguages },
  }));
}

const button = (name: string) => page.getByRole("button", { name, exact: true });
const instructions = page.getByLabelText("Custom instructions");
const muted = page.getByRole("switch", { name: "Mute notifications" });

test("what was changed and changed back isn't saved", async () => {
  const { asked } = await openSettings();
  // Two clicks bring the switch back to where it was, so saving finds no difference and just
  // closes.
  await muted.click();
  await muted.click();
  await button("Save").click();
  expect(close).toHaveBeenCalledWith(false);
  expect(asked()).not.toContain(SAVE);
});

test("clearing all settings sends the defaults, and closes once the lists show them", async () => {
  const { sent, asked } = await openSettings();
  await page.getByRole("combobox", { name: "Folder" }).click();
  await page.getByRole("option", { name: "No folder" }).click();
  // The button is found by the language it shows, "German" for the event's "de". Picking English,
  // the user's own language, is what makes `transcription_language` null below.
  await button("German").click();
  await page.getByRole("menuitemradio", { name: /^English/ }).click();
  // Two spaces stay in the field as typed and become null only in the update that is sent.
  await instructions.fill("  ");
  await muted.click();
  await button("Save").click();
  // Polled, since closing waits for the reload of the events. The exact list also shows that it
  // closes only once.
  await expect.poll(() => close.mock.calls).toEqual([[false]]);
  expect(sent).toEqual([
    {
      ical_uid: "uid_1",
      mute_notifications: false,
      auto_record: false,
      transcription_language: null,
      custom_prompt: null,
      folder_id: null,
    },
  ]);
  // One request when the dialog opened, one after the save.
  expect(asked().filter((request) => request === "GET /calendar/events")).toHaveLength(2);
  // The host reads the calendar again, too.
  expect(desktopHost.heard("calendar-connected")).toHaveLength(1);
});

test("after a failed save everything entered is still there", async () => {
  const { answers } = await openSettings();
  answers[SAVE] = () => refuse(500, "The service is busy");
  // The leading spaces show that the text is kept as typed, not trimmed.
  await instructions.fill("  Decisions first");
  await button("Save").click();
  await expect.element(page.getByText("The service is busy")).toBeVisible();
  await expect.element(instructions).toHaveValue("  Decisions first");
  await expect.element(button("Save")).toBeEnabled();
  expect(close).not.toHaveBeenCalled();
});

test("an event that the calendar gives no lasting name can't have settings", async () => {
  const { asked } = await openSettings({ ...event, ical_uid: null });
  // A change is needed first: an untouched form would close before the UID is looked at.
  await muted.click();
  await button("Save").click();
  await expect
    .element(page.getByText("Can't save meeting settings because event iCal UID is missing"))
    .toBeVisible();
  expect(asked()).not.toContain(SAVE);
});
