/*
 * Opens the connection dialog in a browser page against a fake service and checks what a person
 * can do there. Most of it is a table that maps kinds of connection to the exact list of controls.
 * The other tests follow single paths: account links, a refused clipboard, going to technical
 * details and back, and adding a share. Each test sets up the fake service first and then opens
 * the dialog with a few fields changed on a common connection.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Connection, McpServer } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { env } from "@/shared/env/page-env";
import { ConnectionDialog } from "./connection-dialog";

/**
 * The base for every test: native, enabled and not yet connected. Differences are spread over it
 * one level deep, so a test that passes `data` replaces it whole.
 */
const linear: Connection = {
  id: null,
  name: "Linear",
  slug: "linear",
  known_listing_id: "linear",
  enabled: true,
  connected: false,
  connect_redirect_url: "https://korvel.example/integrations/linear/connect",
  data: { type: "native" },
};
const server: McpServer = {
  id: "mcp_s_1",
  name: "Warehouse",
  protocol: "streamable_http",
  auth_type: "custom",
};
/**
 * `as const` keeps `type` as the literal "mcp"; widened to string, it would no longer fit the type
 * of a connection's `data`.
 */
const own = { type: "mcp", mcp_server: server, can_edit: true, can_delete: true } as const;
/**
 * The rows built on this expect Disconnect. The rows for MCP servers set `connected` without a
 * `disconnect_url` and expect none.
 */
const connected = { id: "account_1", connected: true, disconnect_url: `${env.KORVEL_API_BASE_URL}/x` };

/**
 * Returns the spy so that a test can check whether closing was requested. `open` is fixed at true,
 * so the dialog stays even after it asks to close. Waiting for it matters because `controls` reads
 * the document once, without retrying.
 */
async function openDialog(difference: Partial<Connection>) {
  const onOpenChange = vi.fn();
  await openView(
    <ConnectionDialog connection={{ ...linear, ...difference }} open onOpenChange={onOpenChange} />,
    {
      user: {},
    },
  );
  await expect.element(page.getByRole("dialog")).toBeVisible();
  return onOpenChange;
}

/**
 * Lists buttons and links in document order. The `aria-label` goes before the text, as the copy
 * button contains only an icon.
 */
function controls(): string[] {
  const found = page.getByRole("dialog").element().querySelectorAll("button, a[href]");
  return [...found].map((control) => control.getAttribute("aria-label") || control.textContent.trim());
}

// Each row gives the end of the test's name, the fields to change and the expected controls in
// order. The organization's server, for instance, allows editing but has `auth_type` "oauth2", so
// Edit is absent while Delete remains.
test.each<[string, Partial<Connection>, string[]]>([
  ["can be connected", {}, ["Connect", "Copy link"]],
  ["is switched off", { enabled: false }, ["Copy link"]],
  [
    "has an address that isn't one",
    { connect_redirect_url: "javascript:alert(1)" },
    ["Connect", "Copy link"],
  ],
  ["is connected", connected, ["Disconnect", "Copy link"]],
  [
    "must be connected again",
    { ...connected, should_reauthorize: true },
    ["Reconnect", "Disconnect", "Copy link"],
  ],
  [
    "must be connected again, though nobody knows where",
    { ...connected, should_reauthorize: true, connect_redirect_url: null },
    ["Disconnect", "Copy link"],
  ],
  [
    "is a calendar",
    { ...connected, known_listing_id: "google_calendar" },
    ["Manage Calendars", "Disconnect", "Copy link"],
  ],
  [
    "is one's own server",
    { id: "mcp_s_1", connected: true, data: own, delete_url: "https://korvel.example/x" },
    ["Edit", "Delete", "Copy link", "View technical details"],
  ],
  [
    "is a server that nothing deletes",
    { id: "mcp_s_1", connected: true, data: own },
    ["Edit", "Copy link", "View technical details"],
  ],
  [
    "is the organization's, from the catalogue",
    {
      id: "mcp_s_1",
      connected: true,
      data: {
        ...own,
        mcp_server: { ...server, auth_type: "oauth2", shared_with_org: true, listing_id: "x" },
      },
      delete_url: "https://korvel.example/x",
    },
    ["Delete", "Copy link", "View technical details"],
  ],
])("what %s offers what can be done with it", async (_, difference, names) => {
  fakeService();
  await openDialog(difference);
  // Every row ends with the dialog's own Close, so it is added here. `toEqual` compares the order
  // too, which makes a moved button fail just like a missing one.
  expect(controls()).toEqual([...names, "Close"]);
});

test("an account leads to the outside service, unless its address is no such thing", async () => {
  fakeService();
  // The person has a web address and the workspace a `javascript:` one, so only the first may
  // become a link. That link is named by `connected_account_label`, not by the person's name.
  const user = { name: "Ana Ruiz", url: "https://linear.example/ana" };
  const workspace = { name: "Northwind", url: "javascript:alert(1)" };
  await openDialog({
    ...connected,
    connected_account_label: "ana@x.example",
    data: { type: "native", user, workspace },
  });
  const details = page.getByRole("region", { name: "Connection details" });
  await expect
    .element(details.getByRole("link", { name: "ana@x.example" }))
    .toHaveAttribute("href", user.url);
  await expect.element(details.getByText("Northwind")).toBeVisible();
  // The workspace's name is visible as checked above, so a count of one shows that it is plain
  // text.
  expect(details.getByRole("link").elements()).toHaveLength(1);
});

test("a clipboard that refuses is told of", async () => {
  fakeService();
  // Makes the copy fail whatever the browser permits, so that the message for a failure is what
  // appears.
  vi.spyOn(navigator.clipboard, "writeText").mockRejectedValue(new Error("Refused"));
  await openDialog({});
  await page.getByRole("button", { name: "Copy link" }).click();
  await expect.element(page.getByText("Failed to copy to clipboard")).toBeVisible();
});

test("technical details lead back, and the keyboard stays in the dialog", async () => {
  fakeService();
  const onOpenChange = await openDialog({ id: "mcp_s_1", connected: true, data: own });
  await page.getByRole("button", { name: "View technical details" }).click();
  await expect.element(page.getByText("For Warehouse.")).toBeVisible();
  await page.getByRole("button", { name: "Back" }).click();
  await expect.element(page.getByRole("button", { name: "View technical details" })).toBeVisible();
  // The key goes to whatever holds the focus, and by now the Back button that was pressed has gone
  // with its view.
  await userEvent.keyboard("{Escape}");
  expect(onOpenChange).toHaveBeenCalledWith(false);
});

test("a share is added and removed where it is opened", async () => {
  const share = { owner: { id: "ben", full_name: "Ben Okafor" }, granted: true, available: true };
  const received = {
    ...share,
    id: "share_1",
    name: "Linear",
    enabled: true,
    installable: true,
    installed: false,
    policy: { system_overrides: [] },
    restriction_system_key: "linear",
  };
  const list = "GET /users/ana/connection_shares";
  const service = fakeService({ [list]: { data: [received] } });
  // Adding the share changes what the list answers from then on, so a list fetched afterwards has
  // it as installed and the button can turn into Remove.
  service.answers["PUT /users/ana/connection_shares/share_1/installation"] = () => {
    service.answers[list] = { data: [{ ...received, installed: true }] };
    return Response.json({ data: null });
  };
  // The id has to equal that of the share in the list, because the received view looks it up by
  // id.
  await openDialog({ id: "share_1", share });
  // `exact` keeps the name from matching longer ones that merely contain "add".
  await page.getByRole("button", { name: "Add", exact: true }).click();
  await expect.element(page.getByRole("button", { name: "Remove" })).toBeVisible();
});
