/*
 * Runs the whole settings page in a browser against a fake service, to check what the boxes show
 * while changes are on their way, after answers and after a refusal. Reads are answered at once
 * from a table that a test can replace, but each PATCH stays open until the test answers it. So a
 * test decides how long a box waits, and must set the next GET answer before it lets the last
 * change through.
 */
import { beforeAll, expect, test, vi } from "vitest";
import type { NotificationSubscriptions, NotificationSubscriptionUpdate } from "@/api/types";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { NotificationSettingsPage } from "./notification-settings-page";

const PATH = "/users/me/notification_subscriptions";

// Vitest waits for the returned promise, so loading this module takes no time out of a test.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

/** What the service answers while these types arrive over Slack. */
function answerWith(...enabled: string[]): { data: NotificationSubscriptions } {
  // Serves twice: as the column's default and, with its state added, as the channel of each type.
  const channel = { key: "slack", label: "Slack" };
  return {
    data: {
      subscriptions: ["Shares", "Mentions", "Notes"].map((name) => ({
        type: name.toLowerCase(),
        name,
        category: name === "Notes" ? "meeting" : "canvas",
        channels: [{ ...channel, available: true, effective_enabled: enabled.includes(name) }],
      })),
      categories: [
        { key: "canvas", label: "Canvas", channels: [{ key: "slack", available: true }] },
        { key: "meeting", label: "Meeting", channels: [{ key: "slack", available: true }] },
      ],
      channel_defaults: [channel],
    },
  };
}

/** The page with a service that answers changes when the test says so, in whatever order. */
async function open(...enabled: string[]) {
  const changes: { update: NotificationSubscriptionUpdate; answer: (answer: Response) => void }[] = [];
  // Without connections SlackHint finds no workspace and draws nothing beside the column's label.
  const service = fakeService({
    [`GET ${PATH}`]: answerWith(...enabled),
    "GET /integrations/org_connections": { data: [] },
    // The promise is resolved only by the test's call of answer, which keeps the mutation pending
    // until then. The first update is enough to record, since the page sends one with each
    // request.
    [`PATCH ${PATH}`]: async (request: Request) => {
      const { updates } = await request.json();
      return new Promise<Response>((answer) => changes.push({ update: updates[0], answer }));
    },
  });
  const screen = await openView(
    <SidebarProvider>
      <NotificationSettingsPage />
    </SidebarProvider>,
    { user: {} },
  );
  const box = (name: string) => screen.getByRole("checkbox", { name, exact: true });
  // Once this box is there the first read has been answered and the grid is drawn, so a test can
  // click right away.
  await expect.element(box("Notes via Slack")).toBeVisible();
  return { screen, service, changes, box };
}

test("a mixed category turns on as a whole, and only its own boxes wait for the answer", async () => {
  const { service, changes, box } = await open("Mentions");
  // Canvas holds Shares, which is off, and Mentions, which is on. The states false and true make
  // "indeterminate", shown as "mixed".
  await expect.element(box("Set all Canvas Slack notifications")).toHaveAttribute("aria-checked", "mixed");
  await box("Set all Canvas Slack notifications").click();
  await expect.element(box("Mentions via Slack")).toHaveAttribute("aria-disabled", "true");
  // Notes belongs to "meeting", so the pending update for "canvas" doesn't match its choice.
  await expect.element(box("Notes via Slack")).not.toHaveAttribute("aria-disabled");
  await expect.element(box("Set all Slack notifications")).not.toHaveAttribute("aria-disabled");
  expect(changes.map(({ update }) => update)).toEqual([
    { scope: "category", category: "canvas", channel: "slack", override_enabled: true },
  ]);
  // The page reads them once more when the last change is through.
  service.answers[`GET ${PATH}`] = answerWith("Shares", "Mentions");
  changes[0]?.answer(Response.json(answerWith("Shares", "Mentions")));
  await expect.element(box("Shares via Slack")).toBeChecked();
  await expect.element(box("Shares via Slack")).not.toHaveAttribute("aria-disabled");
});

test("an answer that comes late doesn't show the opposite of what was chosen after it", async () => {
  const { service, changes, box } = await open();
  await box("Mentions via Slack").click();
  await box("Notes via Slack").click();
  // Both boxes were clicked before any answer, yet only one request is expected so far. The second
  // is expected after the first is answered.
  await expect.poll(() => changes).toHaveLength(1);
  changes[0]?.answer(Response.json(answerWith("Mentions")));
  await expect.element(box("Mentions via Slack")).toBeChecked();
  await expect.poll(() => changes).toHaveLength(2);
  // Must come before the last answer. The read that follows it would otherwise still say that
  // nothing is on and clear both boxes.
  service.answers[`GET ${PATH}`] = answerWith("Mentions", "Notes");
  changes[1]?.answer(Response.json(answerWith("Mentions", "Notes")));
  await expect.element(box("Notes via Slack")).toBeChecked();
  await expect.element(box("Notes via Slack")).not.toHaveAttribute("aria-disabled");
});

test("a refused change says why and leaves the boxes as they were", async () => {
  // Failures are also told to developers.
  vi.spyOn(console, "trace").mockReturnValue();
  vi.spyOn(appBridge.logger, "debug").mockReturnValue();
  const { screen, changes, box } = await open("Notes");
  await box("Set all Slack notifications").click();
  await expect.element(box("Notes via Slack")).toHaveAttribute("aria-disabled", "true");
  changes[0]?.answer(refuse(422, "Not like this"));
  await expect.element(screen.getByText("Not like this")).toBeVisible();
  // Nothing was put into the cached answer ahead of the service, so a refusal has nothing to take
  // back. The read that follows gives the same state as at the start.
  await expect.element(box("Notes via Slack")).toBeChecked();
  await expect.element(box("Mentions via Slack")).not.toBeChecked();
});
