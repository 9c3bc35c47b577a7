/*
 * Tests the connectors' page in a browser, in both of its places, against a fake service. Each
 * test opens an address through openPage, acts on the page as a user would, and then checks what
 * is shown, what the address has become or what the service was asked. The answers can be replaced
 * while a test runs, which is how a failure and the recovery from it are played through.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Connection, ConnectionShare } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { AccountConnectorsPage, CustomizeConnectorsPage } from "./connectors-places";

const LEGACY = "/settings/account/connections";
const CUSTOMIZE = "/customize/connectors";
const LIST = "GET /connections";

/**
 * Connected and owned by the signed-in user. Its id is the connection_id of the share below, which
 * ties the two together.
 */
const linear: Connection = {
  id: "account_1",
  name: "Linear",
  slug: "linear",
  known_listing_id: "linear",
  enabled: true,
  connected: true,
  connection_owner_id: ana.id,
  data: { type: "native" },
};
/**
 * Switched off and without an id, for the case of a card that leads nowhere.
 */
const telegram: Connection = { name: "Telegram", slug: "telegram", enabled: false, connected: false };
const share: ConnectionShare = {
  id: "share_1",
  connection_id: "account_1",
  name: "Linear",
  label: "Platform",
  owner: ana,
  grantees: [{ grantee_type: "organization" }],
  policy: { system_overrides: [] },
};

/**
 * Opens the address with sharing on and one share, unless the test says otherwise. Must be awaited
 * before the page is queried.
 */
async function openPage(address: string, { sharing = true, shares = [share] } = {}) {
  const service = fakeService({
    [LIST]: ({ url }: Request) => {
      // Requests for shared connections get an empty list; those with shared=false or without the
      // parameter get both connectors.
      const isShared = new URL(url).searchParams.get("shared") === "true";
      return Response.json({ data: isShared ? [] : [linear, telegram], page_info: { has_next_page: false } });
    },
    "GET /connections/categories": [
      { id: "ai", name: "AI" },
      { id: "design", name: "Design" },
    ],
    "GET /connection_shares/owned": { data: shares },
    "GET /mcp/custom_server_policy": { data: { remote_enabled: false, stdio_enabled: false } },
    "POST /users/by_ids": { data: [] },
  });
  const window = (
    <SidebarProvider>
      <FeedbackDialogProvider>
        <main className="min-w-0 flex-1">
          <Outlet />
        </main>
      </FeedbackDialogProvider>
    </SidebarProvider>
  );
  const view = await openView(window, {
    address,
    user: {},
    features: { connection_sharing: sharing },
    pages: {
      [LEGACY]: { component: AccountConnectorsPage },
      [CUSTOMIZE]: { component: CustomizeConnectorsPage },
      [`${CUSTOMIZE}/$slug`]: { component: () => <p>One connector</p> },
    },
  });
  return { ...view, service };
}

/**
 * A locator is looked up anew at each use, so one constant serves all tests. Some take the first
 * match, so that a further button of that name on the page doesn't matter.
 */
const grid = page.getByRole("button", { name: "Linear", exact: true });

test("a link opens its connector once, and leaves the rest of the address", async () => {
  const { address } = await openPage(`${LEGACY}?connect=linear&connectionId=account_1&query=li`);
  await expect.element(page.getByRole("dialog", { name: "Linear" })).toBeVisible();
  // The parameters connect and connectionId are used up by the opening, while query stays.
  // Otherwise the dialog could open again after Escape.
  await expect.poll(address).toBe(`${LEGACY}?query=li`);
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("dialog", { name: "Linear" })).not.toBeInTheDocument();
});

// The first row shows that connect wins over the filter, which is dropped with it. In the second
// only the filter goes, and the query survives.
test.each([
  [`${CUSTOMIZE}?connect=slack&filter=connected`, `${CUSTOMIZE}/slack`],
  [`${CUSTOMIZE}?filter=connected&query=x`, `${CUSTOMIZE}?query=x`],
])("in the customize area %s leads to %s", async (from, to) => {
  const { address } = await openPage(from);
  await expect.poll(address).toBe(to);
});

test("cards lead to a page there, and what is switched off nowhere", async () => {
  await openPage(CUSTOMIZE);
  const card = page.getByRole("link", { name: "Linear", exact: true });
  await expect.element(card).toHaveAttribute("href", `${CUSTOMIZE}/linear`);
  // Waits until the card is there, because the next check looks just once and would also pass on a
  // page that is still empty.
  await expect.element(page.getByText("Telegram")).toBeVisible();
  expect(page.getByRole("link", { name: "Telegram" }).elements()).toHaveLength(0);
  await expect.element(page.getByRole("img", { name: "This connection is disabled." })).toBeVisible();
});

test("who may add no servers of their own is told why", async () => {
  await openPage(LEGACY);
  const add = page.getByRole("button", { name: "Add Custom MCP Server" });
  // The policy answer in openPage permits neither kind, which leads to this text and not to the
  // one shown while loading.
  const reason = "Custom MCP servers have been disabled by your organization admins.";
  await expect.element(page.getByRole("note", { name: reason })).toBeVisible();
  await expect.element(add).toBeDisabled();
});

test("categories narrow the list one by one, and are cleared together", async () => {
  const { address, service } = await openPage(`${LEGACY}?categories=%5B%22ai%22%5D`);
  // Reads the repeated categories parameter from every request so far, whatever its path; requests
  // without it give an empty array. The check then looks for one request that carried both ids.
  const asked = () => service.requests.map(({ url }) => new URL(url).searchParams.getAll("categories"));
  await page.getByRole("button", { name: "More filters, 1 categories selected" }).click();
  await page.getByRole("option", { name: "Design" }).click();
  await expect.poll(asked).toContainEqual(["ai", "design"]);
  await page.getByRole("button", { name: "Clear", exact: true }).click();
  // Clearing yields an empty list, which the page turns into undefined, so the parameter leaves
  // the address entirely.
  await expect.poll(address).toBe(LEGACY);
  await expect.element(page.getByRole("button", { name: "Clear", exact: true })).not.toBeInTheDocument();
});

test("what the user shares opens its dialog, as far as the connection is still theirs", async () => {
  // The second share points to a connection that isn't in the list of the user's connections.
  await openPage(LEGACY, {
    shares: [share, { ...share, id: "share_2", connection_id: "gone", label: "Old" }],
  });
  const shared = page.getByRole("region", { name: "Shared by you" });
  await expect.element(shared.getByText("Linear · Old")).toBeVisible();
  await expect.element(shared.getByRole("button", { name: "Linear" })).toBeVisible();
  // Both shares are shown, but only the one whose connection was found is a button.
  expect(shared.getByRole("button").elements()).toHaveLength(1);
  await shared.getByRole("button", { name: "Linear" }).click();
  await expect.element(page.getByRole("dialog", { name: "Linear" })).toBeVisible();
});

test("without sharing nothing is said of shares", async () => {
  const { service } = await openPage(LEGACY, { sharing: false });
  // Once the card is visible the page has rendered, so the checks for what is absent mean
  // something.
  await expect.element(grid).toBeVisible();
  expect(service.asked()).not.toContain("GET /connection_shares/owned");
  expect(page.getByText("Shared with you").elements()).toHaveLength(0);
});

test("a list that fails is asked for again", async () => {
  const { service } = await openPage(`${LEGACY}?filter=recommended`);
  await expect.element(grid.first()).toBeVisible();
  // Kept so that the working answer can be put back before the retry.
  const answer = service.answers[LIST];
  service.answers[LIST] = () => refuse(500, "The list is lost");
  await page.getByRole("combobox", { name: "Which connectors" }).click();
  // Another view means other request parameters, thus a query without cached data. Only then does
  // the error replace the list.
  await page.getByRole("option", { name: "Needs reconnecting" }).click();
  await expect.element(page.getByText("The list is lost")).toBeVisible();
  service.answers[LIST] = answer;
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(grid.first()).toBeVisible();
});
