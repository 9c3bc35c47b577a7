/*
 * Runs the Marketplace route in a browser page against a fake service and checks installing,
 * previewing, searching, sorting, the menu of a listing and the redirect. Each test opens the view
 * through openMarketplace, then acts by accessible names and watches the page, the address or the
 * requests. Answers in fake.answers can be exchanged midway, so a new one has to be set before the
 * click that asks for it.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Canvas, CurrentUser } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { MarketplaceRoute } from "./marketplace-route";

const ben = { id: "ben", full_name: "Ben Okafor" };

/**
 * Later spreads win, so a test names only the fields it is about. Unchanged, the listing is by
 * Ben, has no installs and gives the user no more than a viewer's rights.
 */
const template = (changes: Partial<Canvas> = {}): Canvas => ({
  ...{ id: "brief", title: "Call brief", type: "out", canvas_type: "agent_template", creator: ben },
  ...{ content: "Sum up the customer.", install_count: 0, installer_user_ids: [] },
  ...{ current_permission_level: "viewer", listing_source_canvas_id: "source" },
  ...changes,
});

interface Options {
  readonly search?: string;
  readonly user?: Partial<CurrentUser>;
  readonly features?: Readonly<Record<string, boolean>>;
}

/**
 * A default holds only where the whole option is missing: features: {} takes agent_templates away
 * instead of adding to it, which the redirect test relies on.
 */
async function openMarketplace(templates: Canvas[], options: Options = {}) {
  const { search = "", user = { role: "member" }, features = { agent_templates: true } } = options;
  await page.viewport(1200, 800);
  // A single canvas has no answer here, so a preview fails until a test provides one.
  const fake = fakeService({
    "GET /canvas/": { data: templates, page_info: { has_next_page: false, end_cursor: null } },
    "POST /users/by_ids": { data: [ben] },
    "GET /event_triggers/schema": { data: { systems: [] } },
  });
  const { address } = await openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <MarketplaceRoute />
      </FeedbackDialogContext>
    </SidebarProvider>,
    { address: `/agents/marketplace${search}`, user, features },
  );
  return {
    fake,
    address,
    /** The order in which the list was asked for last. */
    order() {
      // The question mark picks out requests for the list and passes over those for one canvas,
      // such as /canvas/brief. Before the first request the made-up address yields "null null", so
      // a poll goes on instead of throwing.
      const url = fake.requests.findLast(({ url }) => url.includes("/canvas/?"))?.url ?? "http://none";
      const { searchParams } = new URL(url);
      return `${searchParams.get("sort_by")} ${searchParams.get("sort_direction")}`;
    },
  };
}

const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });

test("an installed automation opens, even when the lists don't load again", async () => {
  const { fake, address } = await openMarketplace([template()]);
  // The refusal must show its reason, leave the user where they are and leave the button usable
  // for the second attempt.
  fake.answers["POST /agent_templates/brief/install"] = () => refuse(409, "No longer offered");
  await button("Install Call brief").click();
  await expect.element(page.getByText("No longer offered")).toBeVisible();
  expect(address()).toBe("/agents/marketplace");

  // From here the installation succeeds while reading the list fails, which shows that opening the
  // new automation doesn't depend on fresh lists.
  fake.answers["POST /agent_templates/brief/install"] = { data: { id: "own" } };
  fake.answers["GET /canvas/"] = () => refuse(500, "Lists are away");
  await button("Install Call brief").click();
  await expect.element(page.getByText("Automation installed")).toBeVisible();
  await expect.poll(address).toBe("/a/own");
  await expect.element(page.getByText("Lists are away")).not.toBeInTheDocument();
});

test("a template is read before it is installed, and says so when it can't be", async () => {
  // The empty title checks the fallback name, and the single install is the list's figure, which
  // the detail corrects later.
  const { fake, address } = await openMarketplace([template({ title: "", install_count: 1 })]);
  await button("Preview Untitled automation").click();
  const dialog = page.getByRole("dialog", { name: "Untitled automation" });
  await expect.element(dialog.getByText("Failed to load Marketplace listing")).toBeVisible();
  // A failed preview takes away the instructions but not the footer, so installing stays possible.
  await expect.element(dialog.getByRole("button", { name: "Install for you" })).toBeEnabled();

  // Differs from the list in what it tells: 2 installs instead of 1, other instructions, and an
  // installed copy, which turns the install button into a link.
  const detail = template({
    ...{ type: "detailed", content: "Sum up what we promised.", install_count: 2 },
    current_user_install_canvas_id: "own",
  });
  fake.answers["GET /canvas/brief"] = { data: detail };
  await dialog.getByRole("button", { name: "Try again" }).click();
  await expect.element(dialog.getByText("Sum up what we promised.")).toBeVisible();
  await expect.element(dialog.getByText("2 installs")).toBeVisible();
  await dialog.getByRole("link", { name: "Open your automation" }).click();
  await expect.poll(address).toBe("/agents/own");
  await expect.element(dialog).not.toBeInTheDocument();
});

test("an installation that takes long pulls nobody away from what they do by then", async () => {
  const { fake, address } = await openMarketplace([template()]);
  // Does nothing until the request arrives and puts its own resolver here. Calling it before the
  // click would leave the installation waiting for good.
  let answer = () => {};
  fake.answers["POST /agent_templates/brief/install"] = () =>
    new Promise<Response>((resolve) => {
      answer = () => resolve(Response.json({ data: { id: "own" } }));
    });
  await button("Preview Call brief").click();
  const dialog = page.getByRole("dialog", { name: "Call brief" });
  await dialog.getByRole("button", { name: "Install for you" }).click();
  await expect.element(dialog.getByRole("button", { name: "Installing..." })).toBeDisabled();
  await dialog.getByRole("button", { name: "Close" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  // The answer comes only after the dialog is gone. The success message still appears, but the
  // address stays, unlike in the first test, where the user is led to the new automation.
  answer();
  await expect.element(page.getByText("Automation installed")).toBeVisible();
  expect(address()).toBe("/agents/marketplace");
});

test("a search brings the best match first until another order is chosen", async () => {
  const { address, order } = await openMarketplace([template()]);
  await expect.element(button("Preview Call brief")).toBeVisible();
  expect(order()).toBe("updated_at desc");
  await page.getByPlaceholder("Search automations...").fill("brief");
  // The address holds a query but no order, and the request then falls back to relevance.
  await expect.poll(order).toBe("relevance asc");
  // Shown as the current order, since the menu has no other name for it.
  await button("Sort: Last updated").click();
  await page.getByRole("menuitemradio", { name: "Last updated" }).click();
  // With a query, "Last updated" is written into the address. Left out, as it is without a query,
  // it would mean relevance again.
  await expect.poll(order).toBe("updated_at desc");
  await button("Sort: Last updated").click();
  await page.getByRole("menuitemradio", { name: "Most used" }).click();
  await expect.poll(order).toBe("install_count desc");
  await button("Clear all").click();
  // Clearing removes the query and keeps the chosen order.
  await expect.poll(address).toBe("/agents/marketplace?sort_by=install_count&sort_direction=desc");
});

const VIEW = "View in Marketplace";
const SOURCE = "View source automation";
const REMOVE = "Remove from Marketplace";

// The listing is Ben's in each case, so the second row becomes its creator by user id alone, while
// the third gets its rights from the permission level. Entries are compared in full and in order,
// so an additional one fails the test, too.
test.each([
  { who: "an admin", user: { role: "admin" }, changes: {}, entries: [VIEW, REMOVE] },
  { who: "its creator", user: { id: "ben", role: "member" }, changes: {}, entries: [VIEW, REMOVE] },
  {
    who: "its owner",
    user: { role: "member" },
    changes: { current_permission_level: "owner" },
    entries: [VIEW, SOURCE, "Delete"],
  },
  { who: "anybody else", user: { role: "member" }, changes: {}, entries: [] },
] as const)("what $who can do with a listing", async ({ user, changes, entries }) => {
  await openMarketplace([template(changes)], { user });
  // Waits for the card, since a missing menu button would prove nothing while the list is still
  // loading.
  await expect.element(button("Preview Call brief")).toBeVisible();
  if (entries.length === 0) {
    await expect.element(button("Manage Call brief")).not.toBeInTheDocument();
    return;
  }
  await button("Manage Call brief").click();
  // Waits for the menu to open, because elements() below reads what is there at that moment and
  // doesn't retry.
  await expect.element(page.getByRole("menuitem", { name: VIEW })).toBeVisible();
  const texts = page
    .getByRole("menuitem")
    .elements()
    .map(({ textContent }) => textContent);
  expect(texts).toEqual(entries);
});

test("whoever hasn't got the Marketplace is led to the automations", async () => {
  const { address, fake } = await openMarketplace([], { features: {} });
  await expect.poll(address).toBe("/agents");
  // The redirect is rendered in place of the page, so the page's queries never start.
  expect(fake.asked()).toEqual([]);
});
