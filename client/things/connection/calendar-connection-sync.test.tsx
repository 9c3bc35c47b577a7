/*
 * Checks which messages reach the desktop host as calendars come and go. The service's answer is
 * swapped and the connections query invalidated, so the component sees each change as it would a
 * refetch, and the messages are counted from the start of the test.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { CalendarConnectionSync } from "./calendar-connection-sync";

desktopHost.answer("get-access-token", () => "token");

const told = () => [
  desktopHost.heard("calendar-connected").length,
  desktopHost.heard("calendar-disconnected").length,
];

function calendars(google: boolean, outlook: boolean) {
  const connection = { slug: "calendar", name: "Calendar", enabled: true };
  return {
    data: [
      { ...connection, known_listing_id: "google_calendar", connected: google },
      { ...connection, known_listing_id: "outlook_calendar", connected: outlook },
    ],
  };
}

test("the host hears of the first calendar and of the last one gone, and of nothing between", async () => {
  const service = fakeService({ "GET /connections": calendars(false, false) });
  await openView(<CalendarConnectionSync />);
  const change = async (google: boolean, outlook: boolean) => {
    service.answers["GET /connections"] = calendars(google, outlook);
    await appQueryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/connections") });
  };
  // The first load must settle before its answer is replaced, or the starting state would never be
  // seen.
  await expect.poll(() => appQueryClient.isFetching()).toBe(0);
  await change(false, false);
  expect(told()).toEqual([0, 0]);
  // Two calendars arriving together make one message.
  await change(true, true);
  await expect.poll(told).toEqual([1, 0]);
  // One calendar is still connected here, so the message that follows belongs to the next change.
  await change(false, true);
  await change(false, false);
  await expect.poll(told).toEqual([1, 1]);
});
