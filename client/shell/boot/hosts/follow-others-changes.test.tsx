/*
 * Draws FollowOthersChanges beside views that show folders or people, with a fake service whose
 * event stream the tests drive by hand. Each test changes what the service would answer, then
 * sends an event, breaks the stream or opens it late, and waits for the view to catch up. The new
 * answer alone changes nothing on screen: it shows only once something makes the client read
 * again.
 */
import { expect, test, vi } from "vitest";
import { appEvents } from "@/client/core/api/app-events";
import { UserMention } from "@/client/kit/people/user-mention";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { SidebarFoldersSection } from "@/client/library/folders/views/sidebar-folders-section";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { liveStreams } from "@/client/testing/live-stream";
import { openView } from "@/client/testing/open-view";
import { FollowOthersChanges } from "./follow-others-changes";

const listOf = (...names: string[]) => ({
  data: names.map((name) => ({ id: name, name, type: "basic", permissions: [] })),
  page_info: { has_next_page: false },
});

const openSidebar = () =>
  openView(
    <SidebarProvider>
      <FollowOthersChanges />
      <SidebarFoldersSection />
    </SidebarProvider>,
    { user: {} },
  );

test("a folder that a colleague shares shows at once, and after an outage", async () => {
  const streams = liveStreams();
  const service = fakeService({
    "GET /folders": listOf("Plans"),
    "GET /users/me/events/stream": streams.answer,
  });
  const view = await openSidebar();
  await expect.element(view.getByRole("link", { name: "Plans", exact: true })).toBeVisible();
  // The folders can show before the stream is asked for, and an event can only be told on a stream
  // that exists.
  await expect.poll(streams.count).toBe(1);

  service.answers["GET /folders"] = listOf("Plans", "Budget");
  // No folder is named, so the library's queries are invalidated and the whole list is read again.
  streams.newest().tell("library_changed");
  await expect.element(view.getByRole("link", { name: "Budget" })).toBeVisible();

  // Only those that are named come, and the others stay.
  const money = { id: "Budget", name: "Money", type: "basic", permissions: [] };
  // One folder is named and one comes back, so the answer counts as complete and is merged into
  // the list. Had the list been replaced by it, Plans would be gone.
  service.answers["GET /folders"] = { ...listOf(), data: [money] };
  streams.newest().tell("library_changed", { folder_ids: ["Budget"] });
  await expect.element(view.getByRole("link", { name: "Money" })).toBeVisible();
  await expect.element(view.getByRole("link", { name: "Plans", exact: true })).toBeVisible();
  expect(service.requests.at(-1)?.url).toContain("folder_ids=Budget");

  service.answers["GET /folders"] = listOf("Plans", "Budget", "Travel");
  // Both statuses lead to another attempt. Once the two are used up, shift gives undefined and the
  // stream opens again.
  const refusals = [503, 429];
  service.answers["GET /users/me/events/stream"] = () => {
    const status = refusals.shift();
    return status ? refuse(status) : streams.answer();
  };
  // No event tells of Travel. The first new attempt comes after 500 to 1000 ms and the refusals
  // add longer waits, so the stream reopens more than SHORT_WAIT_MS after the start, and that
  // makes the client read everything again.
  streams.newest().breakOff();
  await expect.element(view.getByRole("link", { name: "Travel" })).toBeVisible();
});

test("of a folder's names the last one stays, whichever answer comes first", async () => {
  const streams = liveStreams();
  const service = fakeService({
    "GET /folders": listOf("Plans"),
    "GET /users/me/events/stream": streams.answer,
  });
  const view = await openSidebar();
  await expect.element(view.getByRole("link", { name: "Plans" })).toBeVisible();
  await expect.poll(streams.count).toBe(1);

  const answers: ((name: string) => void)[] = [];
  // Each request stays open until the test answers it, so the answers can be given in the reverse
  // order.
  service.answers["GET /folders"] = () =>
    new Promise<Response>((resolve) => {
      answers.push((name) =>
        resolve(
          Response.json({ ...listOf(), data: [{ id: "Plans", name, type: "basic", permissions: [] }] }),
        ),
      );
    });
  for (const times of [1, 2]) {
    streams.newest().tell("library_changed", { folder_ids: ["Plans"] });
    // Waiting for each request before the next event makes sure that answers[0] belongs to the
    // first event and answers[1] to the second.
    await expect.poll(() => answers).toHaveLength(times);
  }
  answers[1]?.("Newest");
  await expect.element(view.getByRole("link", { name: "Newest" })).toBeVisible();
  // The second event has put its own list of ids into lastAsked for Plans. The first request holds
  // another array, equal but not the same, so its folder is filtered out.
  answers[0]?.("Older");
  // Whatever comes of an answer has come once the next one shows.
  streams.newest().tell("library_changed", { folder_ids: ["Other"] });
  // This third request is never answered. That it was sent is enough.
  await expect.poll(() => answers).toHaveLength(3);
  await expect.element(view.getByRole("link", { name: "Newest" })).toBeVisible();
});

test("what changed before a slow service told of changes shows all the same", async () => {
  const streams = liveStreams();
  let open = () => {};
  const isOpen = new Promise<void>((resolve) => {
    open = resolve;
  });
  const service = fakeService({
    "GET /folders": listOf("Plans"),
    "GET /users/me/events/stream": () => isOpen.then(streams.answer),
  });
  const view = await openSidebar();
  await expect.element(view.getByRole("link", { name: "Plans" })).toBeVisible();
  // Changed while the stream is still held back, so no event can tell of it.
  service.answers["GET /folders"] = listOf("Plans", "Budget");
  const now = performance.now();
  // The start was noted by the real clock, so at least 5000 ms seem to have passed when the stream
  // opens. Without this it could open within SHORT_WAIT_MS, and Budget would not be read.
  const clock = vi.spyOn(performance, "now").mockReturnValue(now + 5000);
  open();
  await expect.element(view.getByRole("link", { name: "Budget" })).toBeVisible();
  clock.mockRestore();
});

test("a colleague's new name shows wherever people stand, and one's own from another window in the session", async () => {
  const streams = liveStreams();
  const ben = { id: "user_ben", first_name: "Ben", full_name: "Ben Okafor" };
  const service = fakeService({
    "GET /users/me/events/stream": streams.answer,
    "POST /users/by_ids": () => Response.json({ data: [ben] }),
  });
  const view = await openView(
    <>
      <FollowOthersChanges />
      <UserMention userId="user_ben" analyticsCategory="test" />
    </>,
    { user: {} },
  );
  await expect.element(view.getByText("Ben Okafor")).toBeVisible();
  await expect.poll(streams.count).toBe(1);

  // The answer is built from this object at each request, so the next one carries the new name.
  ben.full_name = "Benjamin Okafor";
  const hearOfOneself = vi.fn();
  const endListening = appEvents.on("user-changed", hearOfOneself);
  streams.newest().tell("answers_changed", { refresh_keys: ["/users/by_ids"] });
  await expect.element(view.getByText("Benjamin Okafor")).toBeVisible();
  // Only the key "/users/me" raises user-changed. Other people's names must not make the session
  // read itself again.
  expect(hearOfOneself).not.toHaveBeenCalled();
  streams.newest().tell("answers_changed", { refresh_keys: ["/users/me"] });
  await expect.poll(() => hearOfOneself.mock.calls.length).toBe(1);
  // One request for the first drawing and one after "/users/by_ids" changed. The event about
  // oneself adds none.
  expect(service.requests.filter(({ method }) => method === "POST")).toHaveLength(2);
  endListening();
});
