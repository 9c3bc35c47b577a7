/*
 * Opens the admin page for connectors against a faked service and checks both what is shown and
 * what is requested. `openPage` prepares the answers and returns `sent`, the bodies of all
 * changes, and `listed`, the parameters of each list request. Tests replace entries of `answers`
 * once the page is open, so that a later request waits, is refused or brings a changed list.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CurrentUser, OrgConnectorSetting } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { ManageConnectorsPage } from "./manage-connectors-page";

const ADDRESS = "/settings/admin/connections";
const LIST = "GET /organization/user_connections";
const SAVE = "POST /organization/connection_settings";

/**
 * Has no creator, so nobody has decided about it yet. Tests copy it and change only the fields
 * they are about.
 */
const notion: OrgConnectorSetting = {
  ...{ scope: "organization", type: "mcp", key: "notion", name: "Notion" },
  ...{ can_recommend: true, is_enabled: true, is_recommended: false },
};

/**
 * Says that there is no further page, so the list has no reason to ask for one.
 */
const answerWith = (...data: OrgConnectorSetting[]) => ({ data, page_info: { has_next_page: false } });

async function openPage(
  settings: readonly OrgConnectorSetting[],
  { search = "", user = {} }: { search?: string; user?: Partial<CurrentUser> } = {},
) {
  const service = fakeService({
    [LIST]: answerWith(...settings),
    [SAVE]: { data: null },
    "GET /connections/categories": [{ id: "ai", name: "AI" }],
  });
  const view = (
    <SidebarProvider>
      <ManageConnectorsPage />
    </SidebarProvider>
  );
  const window = await openView(view, {
    address: ADDRESS + search,
    user: { organization: { id: "org_1", name: "Northwind" }, ...user },
  });
  // A body can be read only once, so each request is cloned and `sent` can be called again.
  const sent = () =>
    Promise.all(
      service.requests.filter(({ method }) => method !== "GET").map((request) => request.clone().json()),
    );
  // Gives the parameters as plain objects, so that a comparison also fails on one too many.
  const listed = () =>
    service.requests
      .filter(({ url }) => url.includes("/organization/user_connections"))
      .map(({ url }) => Object.fromEntries(new URL(url).searchParams));
  return { ...service, ...window, sent, listed };
}

const star = (name: string) => page.getByRole("button", { name: `Recommend ${name}` });
const enable = (name: string) => page.getByRole("switch", { name: `Enable ${name}` });

// The last case names something each object inherits, which must not pass for a filter: all
// connectors are listed and "All" is pressed.
test.each([
  ["", { first: "100" }, "All"],
  ["?filter=enabled", { first: "100", enabled: "true" }, "Enabled"],
  ["?filter=disabled", { first: "100", enabled: "false" }, "Disabled"],
  ["?filter=connected&query=no", { first: "100", connected: "true", query: "no" }, "Connected"],
  ["?filter=recommended", { first: "100", recommended: "true" }, "Recommended"],
  ["?filter=toString", { first: "100" }, "All"],
])("the address %o lists what it says", async (search, query, tab) => {
  const { listed } = await openPage([notion], { search });
  await expect.element(enable("Notion")).toBeVisible();
  // One request and no more: the address has to count from the first one, without an unfiltered
  // list being fetched before.
  expect(listed()).toEqual([query]);
  await expect
    .element(page.getByRole("button", { name: tab, exact: true }))
    .toHaveAttribute("aria-pressed", "true");
});

test("a connector is switched off once, shows so when the list says it, and keeps the keyboard's place", async () => {
  const { answers, sent } = await openPage([notion]);
  // Holds the answer back, so the row can be looked at while the change is being saved.
  let finish = () => {};
  answers[SAVE] = () =>
    new Promise((resolve) => {
      finish = () => resolve(Response.json({ data: null }));
    });
  const element = enable("Notion");
  await expect.element(element).toBeChecked();
  element.element().focus();
  // Pressed by key and not by mouse, as the test also follows where the focus goes.
  await userEvent.keyboard(" ");
  await expect.element(element).toHaveAttribute("aria-disabled", "true");
  await expect.element(element).toBeChecked();
  await expect.element(star("Notion")).toBeDisabled();

  // Has to be in place before `finish`, because the success makes the page ask for the list again.
  answers[LIST] = answerWith({ ...notion, is_enabled: false, creator: ana });
  finish();
  await expect.element(element).not.toBeChecked();
  await expect.element(element).toHaveFocus();
  // The recommendation isn't mentioned, since the switch sends its own flag alone.
  expect(await sent()).toEqual([{ scope: "organization", type: "mcp", key: "notion", is_enabled: false }]);
  // What nobody can set up can't be recommended.
  await expect.element(star("Notion")).toBeDisabled();
  // The tooltip was hidden until now; the creator came with the second list.
  await page.getByRole("group", { name: "Notion", exact: true }).hover({ position: { x: 60, y: 10 } });
  await expect.element(page.getByText("Configured by Ana Ruiz.")).toBeVisible();
});

test("a refused change leaves a connector as it was", async () => {
  const { answers, listed } = await openPage([notion]);
  answers[SAVE] = () => refuse(422, "Notion is needed");
  await enable("Notion").click();
  await expect.element(page.getByText("Notion is needed")).toBeVisible();
  await expect.element(enable("Notion")).toBeChecked();
  // No second request for the list: a refusal doesn't invalidate it.
  expect(listed()).toHaveLength(1);
});

test("a connector that is switched off can still lose its star", async () => {
  // Shows the other reason for having no usable star: where `can_recommend` is false it isn't
  // drawn at all, instead of being disabled.
  const datadog = { ...notion, key: "datadog", name: "Datadog", can_recommend: false };
  const { sent } = await openPage([{ ...notion, is_enabled: false, is_recommended: true }, datadog]);
  await star("Notion").click();
  await expect.element(page.getByText("Connection setting updated.")).toBeVisible();
  // The star sends `is_enabled` along unchanged, so taking it away doesn't switch the connector
  // on.
  expect(await sent()).toMatchObject([{ key: "notion", is_enabled: false, is_recommended: false }]);
  await expect.element(star("Datadog")).not.toBeInTheDocument();
});

test("connectors are on by default until an admin says otherwise", async () => {
  const { answers, sent } = await openPage([notion]);
  // The test's organisation says nothing about the default, so the switch falls back to on.
  const byDefault = page.getByRole("switch", { name: "Enable connectors by default" });
  await expect.element(byDefault).toBeChecked();
  answers["PATCH /organization"] = () => refuse(500, "Not now");
  await byDefault.click();
  await expect.element(page.getByText("Not now")).toBeVisible();
  // Although `false` was sent, the session's organisation was not replaced, and the switch still
  // shows the old value.
  await expect.element(byDefault).toBeChecked();
  expect(await sent()).toEqual([{ user_connections_default_enabled: false }]);
});

test("members are told who decides, and the service isn't asked", async () => {
  const { requests } = await openPage([notion], { user: { role: "member" } });
  await expect.element(page.getByRole("heading", { name: "Admin access required" })).toBeVisible();
  // Covers requests of all kinds, so the categories mustn't be fetched for members either.
  expect(requests).toEqual([]);
});
