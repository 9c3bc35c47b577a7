/*
 * Opens the connector page in a browser against a fake service and checks what it shows, asks for
 * and leads to. `openPage` sets up the answers, the surrounding providers and two routes, then
 * returns the helpers of the view and of the service together. A test can therefore read the
 * address and the requests made, or replace an answer between two steps to play a change on the
 * service. The sample connections are spread from one another, so a change to `offer` reaches the
 * others as well.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Connection } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { env } from "@/shared/env/page-env";
import { ConnectorPage } from "./connector-page";

const LIST = "/customize/connectors";
const ben = { id: "ben", full_name: "Ben Okafor", email: "ben@northwind.example" };

/**
 * It has no `id`, which is how `connectorRowsOf` tells the connector as offered from an account.
 */
const offer: Connection = {
  ...{ name: "Linear", slug: "linear", known_listing_id: "linear", enabled: true, connected: false },
  connect_redirect_url: "https://korvel.example/integrations/linear/connect",
  connected_user_ids: ["ben"],
  data: { type: "native" },
};
const account: Connection = {
  ...offer,
  ...{ id: "account_1", connected: true, connection_owner_id: ana.id, connected_account_label: "ana-ruiz" },
  disconnect_url: `${env.KORVEL_SERVER_BASE_URL}/api/connections/account_1/account`,
};
const second: Connection = { ...account, id: "account_2", name: "Linear (Platform)" };
/**
 * It stays `connected: false` like the offer. Its `share` alone moves it from the person's own
 * rows to the shared ones.
 */
const shared: Connection = {
  ...offer,
  id: "share_1",
  share: { owner: ben, granted: true, available: true },
};

/**
 * A number for `rows` makes the service refuse with that status, so `openPage(404)` plays a
 * missing connector.
 */
async function openPage(rows: readonly Connection[] | number, slug = "linear") {
  const service = fakeService({
    // A function, because the body of a response can be read only once and the page may ask again.
    [`GET /connections/${slug}`]: () =>
      typeof rows === "number" ? refuse(rows) : Response.json({ data: rows }),
    "POST /users/by_ids": { data: [ana, ben] },
    "GET /users/ana/connection_shares": { data: [] },
  });
  const window = (
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <main className="flex min-w-0 flex-1 flex-col">
          <Outlet />
        </main>
      </FeedbackDialogContext>
    </SidebarProvider>
  );
  // The list is a mere heading, enough for the page's redirects to have somewhere to land.
  const view = await openView(window, {
    address: `${LIST}/${slug}`,
    user: {},
    pages: {
      [LIST]: { component: () => <h1>All connectors</h1> },
      [`${LIST}/$slug`]: { component: ConnectorPage },
    },
  });
  return { ...view, ...service };
}

/**
 * Reads the headings at once without waiting, so a caller must first await something that shows
 * the page has loaded. Trimming matters because a section's title is followed by a space: "Account
 * " becomes "Account", while a counted one reads "Shared connections 1".
 */
const headings = () =>
  page
    .getByRole("heading")
    .elements()
    .map(({ textContent }) => textContent.trim());

test.each<[string, Connection[], string[]]>([
  ["can be connected", [offer], ["Linear"]],
  ["has one account", [offer, account], ["Linear", "Account"]],
  [
    "has one account and a share",
    [offer, account, shared],
    ["Linear", "Your account", "Shared connections 1"],
  ],
  ["has two accounts", [offer, account, second], ["Linear", "Linear", "Linear (Platform)"]],
  ["is only shared", [shared], ["Linear", "Shared connections 1"]],
])("a connector that %s is told in its parts", async (_, rows, parts) => {
  await openPage(rows);
  // Waits for the loaded page. The two checks after it read the document just once.
  await expect.element(page.getByText("1 person")).toBeVisible();
  expect(headings()).toEqual(parts);
  // `[offer]` gives one link. `[shared]` is a single row too, but its share rules the link out,
  // and two or more rows include an account here. The name is matched exactly, as "Connect" would
  // otherwise also match "Reconnect".
  const offered = rows.length === 1 && !rows[0]?.share;
  expect(page.getByRole("link", { name: "Connect", exact: true }).elements()).toHaveLength(offered ? 1 : 0);
});

test("an account that must be connected again says so beside its menu", async () => {
  await openPage([
    offer,
    { ...account, should_reauthorize: true, reauthorize_description: "Sign in again." },
  ]);
  await expect.element(page.getByRole("img", { name: "Needs reconnecting" })).toBeVisible();
  await expect.element(page.getByRole("link", { name: "Reconnect" })).toBeVisible();
  await page.getByRole("button", { name: "Manage ana-ruiz" }).click();
  await expect.element(page.getByRole("menuitem", { name: "Disconnect" })).toBeVisible();
  // Disconnecting is the only item: the way to reconnect stands beside the menu and isn't repeated
  // in it.
  expect(page.getByRole("menuitem").elements()).toHaveLength(1);
});

test("whoever disconnects an account by keyboard goes on where it can be connected", async () => {
  const { answers } = await openPage([offer, account]);
  await expect.element(page.getByRole("heading", { name: "Account" })).toBeVisible();
  // Replaced only after the account is on screen, so the first load still finds it and the next
  // one finds the offer alone.
  answers["GET /connections/linear"] = { data: [offer] };
  // Another window was quicker.
  answers["DELETE /connections/account_1/account"] = () => refuse(404);
  page.getByRole("button", { name: "Manage ana-ruiz" }).element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("menuitem", { name: "Disconnect" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("heading", { name: "Account" })).not.toBeInTheDocument();
  // The menu's button is gone along with the account, so `useKeptFocus` has to pass the focus on
  // to the first control left in the area.
  await expect.element(page.getByRole("link", { name: "Connect", exact: true })).toHaveFocus();
});

test.each([
  ["linaer", ["GET /connections/linaer"]],
  // The service has another list there.
  ["categories", []],
])("an address that names no connector searches for %o", async (slug, requests) => {
  const { address, asked } = await openPage(404, slug);
  await expect.poll(address).toBe(`${LIST}?query=${slug}`);
  // The empty list for "categories" proves that the redirect happens before anything is requested,
  // not after a refusal.
  expect(asked()).toEqual(requests);
});

test("whoever couldn't load a connector can try again", async () => {
  const { answers } = await openPage(500);
  await expect.element(page.getByText("Failed to load connector")).toBeVisible();
  // The service recovers before the button is pressed, so the retry itself must bring the page.
  answers["GET /connections/linear"] = { data: [offer] };
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByRole("heading", { name: "Linear" })).toBeVisible();
});
