/*
 * Drives the usage page in a browser against a service faked per route, so that what an admin sees
 * is checked together with the requests that were sent. Each test builds its own service before it
 * opens the page. Some replace an entry of `service.answers` midway, which a later read then gets.
 * The tests follow the way down to one automation, a change of period, reads that fail at first or
 * when repeated, and the refusal of who isn't an admin.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { UsagePage } from "./usage-page";

const page = (
  <SidebarProvider>
    <FeedbackDialogProvider>
      <main className="w-full">
        <UsagePage />
      </main>
    </FeedbackDialogProvider>
  </SidebarProvider>
);

const summary = { total_credits_used: "30", credit_balance: "70" };
const priya = { user_id: "priya", full_name: "Priya Raman", total_credits: "30", agents_credits: 30 };
/**
 * `canvas_id` has to match the path of the faked POST in `usageService`. `enabled` is what differs
 * before and after the automation is turned off.
 */
const automation = (enabled: boolean) => ({
  blueprint_id: "blueprint_1",
  name: "Nightly digest",
  total_credits: 30,
  run_count: 1,
  canvas_id: "memo_1",
  enabled,
});
const breakdown = (enabled: boolean) => ({
  data: {
    agents_total: 30,
    agents: [automation(enabled)],
    chats_total: 0,
    chats: [],
    coding_total: 0,
    coding: [],
  },
});

/**
 * Called by each test anew, since tests overwrite entries of `answers`.
 */
function usageService() {
  return fakeService({
    "GET /usage/summary": { data: summary },
    "GET /usage/timeseries": { data: { bucket: "day", points: [] } },
    "GET /usage/by-user": { data: { users: [{ ...priya, chats_credits: 0, coding_credits: 0 }] } },
    "GET /usage/by-user/priya/breakdown": breakdown(true),
    "POST /canvas/memo_1/admin_update": { data: null },
  });
}

test("an admin opens a member by keyboard down to one automation and turns it off with a reason", async () => {
  const service = usageService();
  const screen = await openView(page, { user: {} });
  // Focuses the button itself and sends only a key, so that no pointer moves the focus.
  // `element()` looks at the document at once, hence the wait before it.
  const press = async (name: RegExp, key: string) => {
    const button = screen.getByRole("button", { name });
    await expect.element(button).toBeVisible();
    (button.element() as HTMLElement).focus();
    await userEvent.keyboard(key);
  };
  // What had the focus earlier doesn't get it back in the end.
  await press(/Last 30 days/, "{Enter}");
  await expect.element(screen.getByRole("button", { name: "Last 7 days" })).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await press(/Priya Raman/, "{Enter}");
  await press(/^Automations/, " ");
  await expect.element(screen.getByRole("link", { name: "1 run", exact: true })).toBeVisible();
  await press(/^Turn off Nightly digest/, "{Enter}");
  await userEvent.fill(screen.getByLabelText("Reason"), "  Too many letters ");
  // Has to stand before the click: success makes the breakdown be read again, and that read must
  // already find the automation disabled for "Draft" to appear.
  service.answers["GET /usage/by-user/priya/breakdown"] = breakdown(false);
  await userEvent.click(screen.getByRole("button", { name: "Turn off automation" }));

  await expect.element(screen.getByText("Draft")).toBeVisible();
  expect(screen.getByRole("button", { name: /^Turn off/ }).elements()).toEqual([]);
  // The button that opened the dialog is gone by now, so the focus goes to the automation's link,
  // not to the page's body.
  await expect.element(screen.getByRole("link", { name: "Nightly digest" })).toHaveFocus();
  const sent = service.requests.find(({ method }) => method === "POST");
  // The spaces typed around the reason are trimmed before it is sent.
  expect(await sent?.json()).toEqual({ enabled: false, reason: "Too many letters" });
});

test("a preset changes the period of the chart and of the members, and the way back leaves the page", async () => {
  const service = usageService();
  const screen = await openView(page, { user: {}, address: "/usage?tab=1" });
  await userEvent.click(screen.getByRole("button", { name: /Last 30 days/ }));
  await userEvent.click(screen.getByRole("button", { name: "Last 7 days" }));
  // Two requests name a start, one for the chart and one for the members.
  await expect.poll(() => service.requests.filter(({ url }) => url.includes("period_start=")).length).toBe(2);
  expect(screen.address()).toMatch(/^\/usage\?tab=1&period_start=.+&period_end=/);
  // A length of 1 means that the new period replaced the entry in the history. A second entry
  // would make the way back undo the preset first.
  expect(screen.router.history.length).toBe(1);
});

test("a failed read says so and is tried again, and never looks like nothing used", async () => {
  const service = usageService();
  service.answers["GET /usage/summary"] = () => refuse(500, "The numbers are away");
  const screen = await openView(page, { user: {} });
  await expect.element(screen.getByText("The numbers are away")).toBeVisible();
  // A total shown beside the error could be taken for an amount of zero.
  expect(screen.getByText("Total credits").elements()).toEqual([]);
  service.answers["GET /usage/summary"] = { data: summary };
  await userEvent.click(screen.getByRole("button", { name: "Try again" }));
  await expect.element(screen.getByText("70 remaining")).toBeVisible();
});

test("members stay open when their numbers can't be read again", async () => {
  const service = usageService();
  const screen = await openView(page, { user: {} });
  await userEvent.click(screen.getByRole("button", { name: /Priya Raman/ }));
  await expect.element(screen.getByRole("button", { name: /^Automations/ })).toBeVisible();
  // Counts reads of the list and of a member's breakdown alike, as both paths contain this text.
  const asked = () => service.asked().filter((request) => request.includes("/usage/by-user")).length;
  const before = asked();
  service.answers["GET /usage/by-user"] = () => refuse(500, "The numbers are away");
  // Coming back online makes the query library read again. It reacts to a change only, so the
  // window has to go offline first.
  window.dispatchEvent(new Event("offline"));
  window.dispatchEvent(new Event("online"));
  await expect.poll(asked).toBeGreaterThan(before);
  // When all goes well nothing on the page changes, so there is nothing to poll for; the pause
  // lets the refusal arrive.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(screen.getByText("The numbers are away").elements()).toEqual([]);
  await expect.element(screen.getByRole("button", { name: /^Automations/ })).toBeVisible();
});

test("who isn't an admin reads why the page is empty, and nothing is asked for", async () => {
  const service = usageService();
  const screen = await openView(page, { user: { role: "member" } });
  await expect.element(screen.getByText("Admin access required")).toBeVisible();
  expect(service.asked()).toEqual([]);
});
