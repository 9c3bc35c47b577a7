/*
 * Runs the channel pages in a browser against a fake service and checks what admins and members
 * see, where channels that aren't offered lead, how a failed load recovers and how a requested
 * channel is marked. Each test goes through openPage, which mounts the three routes in one shell
 * and also returns the service, so that answers can be changed midway. Unless a test says
 * otherwise, the organisation has one Slack connection that must be connected again.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { CurrentUser, OrgConnection } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { ChannelPage } from "./channel-page";
import { CustomizeChannelsRoute, LegacyChannelsRoute } from "./channels-places";

const CUSTOMIZE = "/customize/channels";
const LEGACY = "/settings/org/channels";
/**
 * The retry test replaces the answer under this same key, so the first answer and the later one
 * must share it.
 */
const LIST = "GET /integrations/org_connections";

const slack: OrgConnection = {
  id: "slack_1",
  name: "Northwind",
  should_reauthorize: true,
  reauthorize_description: "Slack has removed the app.",
  data: { type: "slack" },
};

interface PageOptions {
  /**
   * The answer itself, or a function that makes it, as with the refusal in the retry test.
   */
  readonly list?: unknown;
  readonly features?: Record<string, boolean>;
  readonly user?: Partial<CurrentUser>;
}

async function openPage(
  address: string,
  { list = { data: [slack] }, features = {}, user = {} }: PageOptions = {},
) {
  const service = fakeService({ [LIST]: list, "GET /spaces": { data: [] } });
  const window = (
    <SidebarProvider>
      <FeedbackDialogProvider>
        <main className="flex h-screen min-w-0 flex-1 flex-col">
          <Outlet />
        </main>
      </FeedbackDialogProvider>
    </SidebarProvider>
  );
  // The given user is spread last, so a test can set a role and keep the organisation. Without a
  // role, the first test expects the admin's view.
  const view = await openView(window, {
    address,
    user: { organization: { id: "org_1", name: "Northwind" }, ...user },
    features,
    pages: {
      [CUSTOMIZE]: { component: CustomizeChannelsRoute },
      [`${CUSTOMIZE}/$key`]: { component: ChannelPage },
      [LEGACY]: { component: LegacyChannelsRoute },
    },
  });
  return { ...view, service };
}

/**
 * Finds a card through the link inside it, because the channel's name is the link's label.
 */
const card = (name: string) => page.getByRole("listitem").filter({ has: page.getByRole("link", { name }) });

test("admins are told which channel must be connected again, others that it is there", async () => {
  const { unmount } = await openPage(CUSTOMIZE);
  await expect.element(card("Slack").getByText("Slack has removed the app")).toBeVisible();
  await expect.element(card("Slack").getByLabelText("Needs reconnecting")).toBeVisible();
  // Four channels are available with no features passed and only Slack connected; this number must
  // follow when that set changes.
  expect(page.getByRole("listitem").elements()).toHaveLength(4);
  // The first view has to go before the second opens, or the queries on the page would match
  // elements of both.
  await unmount();

  const { address } = await openPage(CUSTOMIZE, { user: { role: "member" } });
  await expect.element(card("Slack").getByLabelText("Connected")).toBeVisible();
  await expect.element(card("Slack").getByText(/^Bring workspace context/)).toBeVisible();
  await page.getByRole("link", { name: "Slack" }).click();
  await expect.poll(address).toBe(`${CUSTOMIZE}/slack`);
  await expect.element(page.getByRole("heading", { name: "Slack", level: 1 })).toBeVisible();
});

test.each(["unknown", "discord"])(
  "the page of the channel %s, which isn't offered, leads to the others",
  async (key) => {
    const { address } = await openPage(`${CUSTOMIZE}/${key}`);
    await expect.poll(address).toBe(CUSTOMIZE);
  },
);

test("whether a channel is offered that depends on its connection can be asked again", async () => {
  // The refusal leaves the connections unknown, so the page can't tell whether Zoom is offered and
  // shows the error instead of redirecting.
  const { service } = await openPage(`${CUSTOMIZE}/zoom`, { list: () => refuse(500) });
  await expect.element(page.getByText("Failed to load channel")).toBeVisible();
  // Set before the click, so that the retry already finds the Zoom connection that makes the
  // channel available.
  service.answers[LIST] = { data: [{ id: "zoom_1", name: "Zoom", data: { type: "zoom" } }] };
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByRole("heading", { name: "Zoom", level: 1 })).toBeVisible();
});

test("a link to a channel among the settings brings it into view and marks it for a moment", async () => {
  const { address, router, container } = await openPage(LEGACY);
  await expect.element(page.getByText("Add Slack workspace")).toBeVisible();
  // Only timeouts are faked, and only once the page has loaded. Animation frames stay real, which
  // the wait near the end relies on.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const follow = (channel: string) => router.navigate({ to: LEGACY, search: { channel } } as never);
  const marked = () =>
    [...container.querySelectorAll("[data-highlighted]")].map((block) =>
      block.getAttribute("data-channel-system-key"),
    );
  void follow("github");
  await expect.poll(marked).toEqual(["github"]);
  await expect.poll(address).toBe(LEGACY);

  // GitHub's mark has 500 of its 2000 ms left when Slack is asked for. After 1500 ms more, 3000
  // have passed since GitHub was marked but only 1500 for Slack, so Slack still being marked
  // proves that the first timer was dropped. The last 500 ms complete Slack's own time.
  vi.advanceTimersByTime(1500);
  void follow("slack");
  await expect.poll(marked).toEqual(["slack"]);
  vi.advanceTimersByTime(1500);
  // Gives React a frame to render, so that a mark removed too early would show in the next check.
  await new Promise(requestAnimationFrame);
  expect(marked()).toEqual(["slack"]);
  vi.advanceTimersByTime(500);
  await expect.poll(marked).toEqual([]);
});
