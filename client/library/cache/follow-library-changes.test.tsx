/*
 * Runs the sidebar's folder section beside FollowLibraryChanges against a fake service and a fake
 * event stream. The test changes what the service answers, then sends an event or breaks the
 * stream, and waits for the folder links to follow. Each step builds on the folders that the one
 * before has left in the window.
 */
import { expect, test } from "vitest";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { SidebarFoldersSection } from "@/client/library/folders/views/sidebar-folders-section";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { liveStreams } from "@/client/testing/live-stream";
import { openView } from "@/client/testing/open-view";
import { FollowLibraryChanges } from "./follow-library-changes";

/**
 * Id and name are the same, so an event can name a folder by its title.
 */
const listOf = (...names: string[]) => ({
  data: names.map((name) => ({ id: name, name, type: "basic", permissions: [] })),
  page_info: { has_next_page: false },
});

test("a folder that a colleague shares shows at once, and after an outage", async () => {
  const streams = liveStreams();
  const service = fakeService({
    "GET /folders": listOf("Plans"),
    "GET /users/me/events/stream": streams.answer,
  });
  const view = await openView(
    <SidebarProvider>
      <FollowLibraryChanges />
      <SidebarFoldersSection />
    </SidebarProvider>,
    { user: {} },
  );
  await expect.element(view.getByRole("link", { name: "Plans", exact: true })).toBeVisible();
  // The stream has to be open before an event is told through it.
  await expect.poll(streams.count).toBe(1);

  service.answers["GET /folders"] = listOf("Plans", "Budget");
  streams.newest().tell("library_changed");
  await expect.element(view.getByRole("link", { name: "Budget" })).toBeVisible();

  // Only those that are named come, and the others stay.
  const money = { id: "Budget", name: "Money", type: "basic", permissions: [] };
  service.answers["GET /folders"] = { ...listOf(), data: [money] };
  streams.newest().tell("library_changed", { folder_ids: ["Budget"] });
  await expect.element(view.getByRole("link", { name: "Money" })).toBeVisible();
  // The last answer held Budget alone, so putting it in place of the whole list would have lost
  // Plans.
  await expect.element(view.getByRole("link", { name: "Plans", exact: true })).toBeVisible();
  expect(service.requests.at(-1)?.url).toContain("folder_ids=Budget");

  service.answers["GET /folders"] = listOf("Plans", "Budget", "Travel");
  // The first attempt to connect again gets a 503, later ones a stream. No event tells of Travel,
  // so its link shows that the folders are read again after the outage.
  const isDown = [true, false];
  service.answers["GET /users/me/events/stream"] = () => (isDown.shift() ? refuse(503) : streams.answer());
  streams.newest().breakOff();
  await expect.element(view.getByRole("link", { name: "Travel" })).toBeVisible();
});
