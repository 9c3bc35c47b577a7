/*
 * Opens the apps route in a real browser against a fake service, and checks the search, the
 * previews on the cards, the creation of an app and the way out for users without the feature.
 * Each test opens its own view through openApps and may change the service's answers afterwards.
 * What the service was asked is the evidence for how often something ran.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { App } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { AppsRoute } from "./apps-route";

/**
 * Made by Ben at revision 3 unless the changes say otherwise; they are spread last and so win.
 */
const app = (id: string, name: string, changes: Partial<App> = {}): App => ({
  ...{ id, name, current_revision: 3, creator: { id: "ben", full_name: "Ben Okafor" } },
  ...changes,
});

const RUNS = "data:text/html,<p>Runs</p>";

async function openApps(apps: App[], { address = "/apps", features = { data_stores: true } } = {}) {
  await page.viewport(1200, 800);
  // Only crm has a preview address. Requests for the other cards are counted all the same, which
  // is all that these tests need of them.
  const service = fakeService({
    "GET /apps": { data: apps },
    "GET /apps/crm/preview-url": { data: { url: RUNS, bridge_nonce: "nonce" } },
    "GET /users/me/pinned-items": { data: [], page_info: { has_next_page: false } },
  });
  const view = await openView(
    <SidebarProvider>
      <AppsRoute />
    </SidebarProvider>,
    { address, user: {}, features, pages: { apps: {}, home: {}, $: {} } },
  );
  return { ...view, service };
}

const button = (name: string) => page.getByRole("button", { name });

test("a search finds apps by a part of their name, and says when there is none", async () => {
  const { address } = await openApps([app("crm", "Team crm"), app("trips", "Trips")], {
    address: "/apps?ownership=shared",
  });
  await expect.element(page.getByRole("article")).toHaveLength(2);
  // Trimmed and in lower case this is "crm", which "team crm" contains and "trips" doesn't.
  await page.getByRole("searchbox").fill(" CRM ");
  await expect.element(page.getByRole("article")).toHaveLength(1);
  await expect
    .element(page.getByRole("link", { name: "Open Team crm" }))
    .toHaveAttribute("href", "/apps/crm");
  await page.getByRole("searchbox").fill("nothing");
  await expect.element(page.getByText("No apps found")).toBeVisible();
  await page.getByRole("status").getByRole("button", { name: "Clear search" }).click();
  await expect.element(page.getByRole("article")).toHaveLength(2);
  // Clearing takes only the query out of the address; the chosen ownership stays.
  expect(address()).toBe("/apps?ownership=shared");
});

test("cards run their apps once they are near, and again only for a new revision", async () => {
  const own = { creator: { id: "ana", full_name: "Ana Ruiz" } };
  // At most four cards of 300 pixels fit side by side in 1200, so these 32 take eight rows or more
  // and leave the last one well below the window.
  const others = Array.from({ length: 30 }, (_, index) => app(`other${index}`, `Other ${index}`));
  const last = app("last", "Last of all");
  const { service } = await openApps([app("crm", "Team crm", own), ...others, last]);
  const runs = (id: string) =>
    service.asked().filter((name) => name === `GET /apps/${id}/preview-url`).length;
  // Exact, because a looser match would also find the tab "Owned by you".
  await expect.element(page.getByText("You", { exact: true })).toBeVisible();
  await expect.poll(() => runs("crm")).toBe(1);
  expect(runs("last")).toBe(0);
  page.getByRole("link", { name: "Open Last of all" }).element().scrollIntoView();
  await expect.poll(() => runs("last")).toBe(1);

  // Only the last app moves on, from revision 3 to 4; the others come back unchanged.
  service.answers["GET /apps"] = {
    data: [app("crm", "Team crm", own), ...others, { ...last, current_revision: 4 }],
  };
  await appQueryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/apps") });
  await expect.poll(() => runs("last")).toBe(2);
  // Looked at once the last card has run again, when the new list is surely drawn.
  expect(runs("crm")).toBe(1);
});

test("two quick presses begin one app", async () => {
  const { service, address } = await openApps([]);
  service.answers["POST /canvas/"] = { data: { id: "new", title: "", canvas_type: "chat" } };
  await button("Create your first app").dblClick();
  await expect.poll(address).toBe("/m/new");
  expect(service.asked().filter((name) => name === "POST /canvas/")).toHaveLength(1);
});

test("who has no apps is led home", async () => {
  const { service, address } = await openApps([], { features: { data_stores: false } });
  await expect.poll(address).toBe("/home");
  // The redirect comes before the page is mounted, so not even the list is asked for.
  expect(service.asked()).toEqual([]);
});
