/*
 * Follows one recording through the pill: the host tells of it while "/home" is shown, a click
 * opens its canvas, and the pill goes. The fake service notes what is asked of it, which shows
 * whether the transcript is fetched too early.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { LateRecordingPill } from "./late-recording-pill";

desktopHost.answer("get-access-token", () => "token");

test("a recording whose canvas is out of sight leads there, and its words aren't read while nobody looks", async () => {
  const { asked } = fakeService();
  const { address } = await openView(<LateRecordingPill />, {
    address: "/home",
    features: { unified_recording_pill: true },
  });
  const open = page.getByRole("button", { name: "Open recording canvas" });
  desktopHost.tell("ongoing-recording-created", {
    recordingId: "recording_1",
    organizationId: "org_1",
    canvasId: "memo_1",
    chatId: "chat_1",
    startTime: "2027-01-01T10:00:00.000Z",
    calendarEvent: null,
    triggerProcess: null,
    startedFromNotification: false,
    language: "en",
  });
  await expect.element(open).toBeVisible();
  // The card is still closed, so the transcript provider has shouldFetch false.
  expect(asked()).toEqual([]);

  // On its other half the pill shows under the pointer what stops the recording.
  await open.click({ position: { x: 10, y: 14 } });
  await expect.poll(address).toBe("/m/memo_1?chatId=chat_1");
  // The address now names memo_1, the recording's own canvas, so the pill gives way although the
  // recording still runs. The stop is told only afterwards and can't be the cause.
  await expect.element(open).not.toBeInTheDocument();
  desktopHost.tell("ongoing-recording-stopped");
});
