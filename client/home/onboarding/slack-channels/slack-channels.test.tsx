/*
 * Runs the whole route in a browser against a fake service, from loading the pages of channels to
 * the request that saves the choice. Both workspaces hold channels of the same ids, so a mix-up
 * between them would show. Each test sets up its service first and then opens the route for a user
 * whose onboarding is open or done.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CurrentUser, SlackChannelSelection } from "@/api/types";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { SlackChannelsRoute } from "./slack-channels-route";

const SELECTION = "/integrations/slack/channels/selection";
const TEAMS = [
  { id: "T1", name: "Northwind" },
  { id: "T2", name: "Northwind Labs" },
];

/** Each workspace has the same channels, of the same ids. */
function slackWith(count: number, chosen: readonly SlackChannelSelection[] = []) {
  // Half of the count goes to each workspace: 3000 gives C0 to C1499 in T1 and the same ids again
  // in T2.
  const all = TEAMS.flatMap((slack_team) =>
    Array.from({ length: count / 2 }, (_, index) => ({
      key: `C${index}`,
      label: `talk-${index}`,
      data: { slack_team },
    })),
  );
  return fakeService({
    "GET /integrations/org_connections": { data: [{ id: "one", name: "Slack", data: { type: "slack" } }] },
    "GET /integrations/slack/channels": ({ url }: Request) => {
      const { searchParams } = new URL(url);
      // The first request carries no cursor, and Number(null) is 0.
      const start = Number(searchParams.get("after"));
      const end = start + Number(searchParams.get("first"));
      // The cursor is the index at which the next page starts. For 502 channels in pages of 200
      // the ends are 200, 400 and 600, and the third page is the last because 600 isn't below 502.
      const page_info = { end_cursor: String(end), has_next_page: end < all.length };
      return Response.json({ data: all.slice(start, end), page_info });
    },
    [`GET ${SELECTION}`]: { data: { channels: chosen } },
    [`PUT ${SELECTION}`]: { data: null },
  });
}

/**
 * The route only looks at whether a time is set, not at which one.
 */
const done: Partial<CurrentUser> = { onboarding_completed_at: "2026-09-14T08:30:00Z" };

/**
 * The wrapper is as high as the window, which gives the list a bounded height to scroll in.
 */
const openStep = (user: Partial<CurrentUser> = {}) =>
  openView(
    <FeedbackDialogProvider>
      <div className="flex h-dvh flex-col">
        <SlackChannelsRoute />
      </div>
    </FeedbackDialogProvider>,
    { address: "/onboarding/slack-channels", user },
  );
/**
 * A locator looks for its element each time it is used, so it can be made before any page is open.
 */
const selectAll = page.getByRole("checkbox", { name: "Select all" });

test("thousands of channels are searched and chosen by keyboard, with only those in view in the page", async () => {
  const kept = { channel_id: "C7", slack_team_id: "T1" };
  const service = slackWith(3000, [kept]);
  const { address } = await openStep();
  // Enabled only after all 15 pages of 200 have come.
  await expect.element(selectAll).toBeEnabled();
  await expect.element(page.getByText("1 selected")).toBeVisible();
  await expect.element(page.getByRole("option").first()).toHaveAttribute("aria-setsize", "3000");
  expect(page.getByRole("option").elements().length).toBeLessThan(200);

  await userEvent.fill(page.getByPlaceholder("Search channels..."), "#talk-1499");
  // One match in each workspace.
  await expect.element(page.getByRole("option")).toHaveLength(2);
  const list = page.getByRole("listbox", { name: "Slack channels" });
  (list.element() as HTMLElement).focus();
  // End goes to the last match, which is the one in T2, and the space after it ticks it.
  await userEvent.keyboard("{End} ");
  await expect.element(page.getByRole("option", { selected: true })).toHaveTextContent("Northwind Labs");

  await userEvent.click(page.getByRole("button", { name: "Continue" }));
  await expect.poll(address).toBe("/onboarding/profile");
  const saved = service.requests.find(({ method }) => method === "PUT");
  // The stored channel comes first, because the map keeps the order in which entries were added.
  expect(await saved?.json()).toEqual({ channels: [kept, { channel_id: "C1499", slack_team_id: "T2" }] });
});

test("more than 500 are refused, and what was chosen stays", async () => {
  slackWith(502, [{ channel_id: "C7", slack_team_id: "T1" }]);
  await openStep();
  await expect.element(selectAll).toBeEnabled();
  // Would choose all 502, two above the limit, so the one stored channel remains.
  await userEvent.click(selectAll);
  await expect.element(page.getByText("Too many channels selected")).toBeVisible();
  await expect.element(page.getByText("1 selected")).toBeVisible();
  // Matches by the workspace's name and leaves the 251 channels of T2. With C7 of T1, which is
  // hidden but still chosen, that makes 252.
  await userEvent.fill(page.getByPlaceholder("Search channels..."), "labs");
  await userEvent.click(selectAll);
  await expect.element(page.getByText("252 selected")).toBeVisible();
  await userEvent.click(page.getByRole("button", { name: "Clear", exact: true }));
  await expect.element(page.getByText("0 selected")).toBeVisible();
  await expect.element(selectAll).toHaveFocus();
});

test("nothing can be ticked before it is known what was chosen", async () => {
  const service = slackWith(4, [{ channel_id: "C1", slack_team_id: "T1" }]);
  // Kept so that the retry below can succeed.
  const known = service.answers[`GET ${SELECTION}`];
  service.answers[`GET ${SELECTION}`] = () => refuse(500);
  await openStep();
  await expect.element(page.getByText("Failed to load Slack channels")).toBeVisible();
  service.answers[`GET ${SELECTION}`] = known;
  await userEvent.click(page.getByRole("button", { name: "Try again" }));
  await expect.element(page.getByRole("option", { selected: true })).toHaveTextContent("talk-1");
});

test("who chooses channels later goes back to work", async () => {
  slackWith(4);
  const { address } = await openStep(done);
  // Nothing was ticked, so this goes on without saving.
  await userEvent.click(page.getByRole("button", { name: "Continue" }));
  await expect.poll(address).toBe("/home");
});

test.each<[string, Partial<CurrentUser>]>([
  ["/home", { role: "member", ...done }],
  ["/onboarding/profile", { role: "member" }],
])("members go on to %s without choosing", async (next, user) => {
  const service = slackWith(4);
  const { address } = await openStep(user);
  await expect.poll(address).toBe(next);
  // Members are sent on before the step is mounted, so not even the channels are asked for.
  expect(service.requests).toEqual([]);
});
