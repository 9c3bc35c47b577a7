/*
 * Runs an upcoming meeting's row in a browser against a fake service and follows what a click
 * leads to. Starting notes shows in two ways: as options left in the router's state under the id
 * of the canvas to open, or as a recording request when that canvas is already open. The cases
 * differ in who created the event's canvas and at which address the view starts.
 */
import "@/client/testing/desktop-host";
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { CalendarEvent, Canvas } from "@/api/types";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { UpcomingMeetingItem } from "./upcoming-meeting-item";

desktopHost.answer("get-access-token", () => "token");
// Recording needs these answers from the desktop host; both permissions are granted so that no
// case stops to ask for them.
desktopHost.answer("get-permissions-status", () => ({ microphone: "granted", audioCapture: "granted" }));

/**
 * Five minutes into an hour-long meeting, so the row counts it as running and shows "Now".
 */
const start = DateTime.now().minus({ minutes: 5 });
const EVENT: CalendarEvent = {
  id: "event_1",
  calendar_id: "calendar_1",
  title: "Launch sync",
  provider: "google",
  start_at: start.toISO(),
  end_at: start.plus({ hours: 1 }).toISO(),
  user_preferences: { mute_notifications: false, auto_record: false, transcription_language: "multi" },
};
/**
 * Holds only an id and a creator, hence the cast. The creator decides whether the row treats the
 * canvas as the user's own.
 */
const canvasOf = (id: string, creatorId: string) => ({ id, creator: { id: creatorId } }) as Canvas;

/**
 * The address matters: at "/" starting notes has to navigate, at "/m/memo_1" the notes are already
 * in view.
 */
async function openItem(event: Partial<CalendarEvent> = {}, address = "/") {
  const { router } = await openView(
    <UpcomingMeetingItem
      event={{ ...EVENT, ...event }}
      folderDetailsById={new Map()}
      isFocused={false}
      onOpenEventSettings={() => {}}
      actionItems={undefined}
      hasCanvasContent={false}
      isCanvasContentLoading={false}
    />,
    { address, user: {}, pages: { "/": {}, "/m/$canvasId": {} } },
  );
  return {
    router,
    // What was asked of a canvas on the way to it, or undefined if nothing was.
    asked: (canvasId: string) => router.state.location.state.memoNavigationData?.[canvasId],
    press: (name: string | RegExp) => page.getByRole("button", { name }),
  };
}

test("notes are taken in a canvas of one's own, one for however many clicks", async () => {
  // Collects each creation request, so that a second one from the double click would show.
  const bodies: unknown[] = [];
  fakeService({
    "POST /canvas/": async (request: Request) => {
      bodies.push(await request.json());
      return Response.json({ data: { id: "memo_2" } });
    },
  });
  // The only canvas belongs to somebody else, so a new one is expected, memo_2, and memo_1 is left
  // alone.
  const { asked, press } = await openItem({ canvases: [canvasOf("memo_1", "ben")] });
  await expect.element(page.getByText("Now · ")).toBeVisible();
  await expect.element(press("AUTO")).toBeVisible();
  await press("Take notes").dblClick();
  await expect
    .poll(() => asked("memo_2"))
    .toEqual({ autoStartRecording: true, transcriptionLanguage: "multi" });
  // An array has to match in length too, so this also proves that two clicks sent a single
  // request.
  expect(bodies).toMatchObject([
    {
      calendar_event_id: "event_1",
      calendar_event_calendar_id: "calendar_1",
      shared_with_calendar_guests: true,
    },
  ]);
});

test("a click on an event opens the notes that are there, and records nothing", async () => {
  const { asked: requests } = fakeService();
  const { router, asked, press } = await openItem({ canvases: [canvasOf("memo_1", ana.id)] });
  await press(/Launch sync/).click({ position: { x: 40, y: 12 } });
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_1");
  // The options are handed over on this path as well, with recording switched off, so their
  // presence alone doesn't mean a recording.
  expect(asked("memo_1")).toMatchObject({ autoStartRecording: false });
  expect(requests()).not.toContain("POST /canvas/");
});

test("where the notes are open already, they are recorded in place", async () => {
  // Serves both as the event's canvas and as the service's answer, so the row and the open page
  // agree on the id. The further fields are those of a full canvas that the user may edit.
  const canvas = {
    ...canvasOf("memo_1", ana.id),
    type: "detailed",
    canvas_type: "default",
    current_permission_level: "editor",
    default_chat: { id: "chat_1" },
  };
  const { asked: requests } = fakeService({
    "GET /canvas/memo_1": { data: canvas },
    "POST /canvas/memo_1/recordings": { data: { id: "recording_1" } },
  });
  const { router, press } = await openItem({ canvases: [canvas as Canvas] }, "/m/memo_1?chatId=chat_1");
  // Waits until the open page has asked for its canvas; a click before that could come too early
  // to find the notes in place.
  await expect.poll(requests).toContain("GET /canvas/memo_1");
  await press("Take notes").click();
  await expect.poll(requests).toContain("POST /canvas/memo_1/recordings");
  // No options were left for a navigation, so the recording request came from the page that was
  // already open.
  expect(router.state.location.state.memoNavigationData).toBeUndefined();
});
