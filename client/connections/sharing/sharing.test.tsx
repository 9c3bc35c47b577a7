/*
 * Plays the owner's and the receiver's side of sharing a connection in a browser, against a
 * service that exists only in memory. Most tests first call `serviceWith`, whose handlers share
 * one list of shares, and then open the panel, which reads that list through the handlers. What a
 * person does becomes a request, the handler changes the list and notes the body of each PATCH in
 * `changes`, and the test checks the page, the noted bodies or both. The tests of a received share
 * need no such state: they render one fixed share, varied by a few flags.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type {
  ConnectionShare,
  ConnectionShareUpdate,
  ReceivedConnectionShare,
  RestrictionSystemSchema,
  User,
} from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { makeGrant } from "@/client/things/sharing/model/grants";
import { ConnectionShareButton } from "./panel/connection-share-button";
import { ConnectionSharingPanel } from "./panel/connection-sharing-panel";
import { ReceivedShareView } from "./received/received-share-view";

const ben: User = { id: "ben", full_name: "Ben Okafor", email: "ben@northwind.example" };
const scout: User = { id: "scout", full_name: "Scout", type: "bot" };
const people = [ben, scout];
const connection = { id: "mcp_s_1", name: "Warehouse", enabled: true };
const warehouse: RestrictionSystemSchema = {
  key: "warehouse",
  label: "Warehouse",
  connected: true,
  required: false,
  access_levels: [
    { key: "read_only", label: "Read only", grants_write_actions: false },
    { key: "no_access", label: "No access", grants_write_actions: false },
  ],
  resource_types: [],
  action_types: [],
};

/** A service that keeps the shares of one connection. */
function serviceWith(...grantees: User[]) {
  // Built anew on each call, so a share made by POST starts again at version 1 with the people
  // given to `serviceWith`. With nobody given it has no permissions.
  const newShare = (): ConnectionShare => ({
    id: "share_1",
    connection_id: connection.id,
    name: "Warehouse",
    owner: ana,
    grantees: [],
    permissions: grantees.map((grantee_user) => makeGrant({ grantee_type: "user", grantee_user })),
    installed_users: [],
    policy: { system_overrides: [] },
    version: 1,
  });
  // Holds the PATCH bodies in the order they were read; other requests leave no trace here.
  const changes: ConnectionShareUpdate[] = [];
  // Without grantees the connection starts unshared, and a share exists only once POST has been
  // asked.
  let shares = grantees.length > 0 ? [newShare()] : [];
  // Replaces the share by a changed copy and raises its version, say from 1 to 2, then answers
  // with the new state. Objects handed out earlier stay as they were.
  const update = (more: Partial<ConnectionShare>) => {
    shares = shares.map((share) => ({ ...share, ...more, version: (share.version ?? 0) + 1 }));
    return Response.json({ data: shares[0] });
  };
  // What depends on `shares` is a function, so that it reads the list at the time of the request.
  // A plain object would go on answering with the list as it was when the service was set up.
  const service = fakeService({
    "GET /restrictions/schema": { data: { systems: [warehouse], default_access_levels: [] } },
    "GET /connection_shares": () => Response.json({ data: { shares, restriction_system_key: "warehouse" } }),
    "POST /connection_shares": () => {
      // The list is replaced, not added to: there is at most one share, and its id fits the paths
      // below that name share_1.
      shares = [newShare()];
      return Response.json({ data: shares[0] });
    },
    "PATCH /connection_shares/share_1": async (request: Request) => {
      const change: ConnectionShareUpdate = await request.json();
      changes.push(change);
      const { label, policy, remove_grantees = [], add_grantees = [] } = change;
      // A body with a label changes the label alone; whatever else it holds is noted in `changes`
      // but not applied.
      if (label !== undefined) return update({ label });
      const [restriction] = policy?.system_overrides ?? [];
      if (restriction) {
        // The request names the access by its key, while a share holds an object for it. So `{
        // system: "warehouse", access: "no_access" }` is stored as the fields of `warehouse` with
        // an access whose key is "no_access".
        const access = { key: restriction.access as "no_access", label: "" };
        return update({ policy: { system_overrides: [{ ...warehouse, access, resource_overrides: [] }] } });
      }
      const isIn = (user: User | null | undefined, list: typeof add_grantees) =>
        list.some(({ grantee_user_id }) => grantee_user_id === user?.id);
      // Removals are worked out before additions are appended, so somebody named in both lists
      // ends up in the share.
      const kept = (shares[0]?.permissions ?? []).filter(
        (entry) => !isIn(entry.grantee_user, remove_grantees),
      );
      // Only Ben and Scout can be added; an id that isn't in `people` adds nobody.
      const added = people.filter((user) => isIn(user, add_grantees));
      return update({
        permissions: [
          ...kept,
          ...added.map((grantee_user) => makeGrant({ grantee_type: "user", grantee_user })),
        ],
      });
    },
    "DELETE /connection_shares/share_1": () => {
      shares = [];
      return Response.json({ data: null });
    },
    "PUT /users/scout/connection_shares/share_1/installation": () => update({ installed_users: [scout] }),
    "GET /users": { data: people },
    "GET /groups": { data: [] },
  });
  return { changes, service };
}

function openPanel(
  more: Partial<Parameters<typeof ConnectionSharingPanel>[0]["connection"]> = {},
  user = {},
) {
  // `more` is laid over the enabled connection, so a test names only what differs, such as
  // `enabled: false`.
  return openView(
    <ConnectionSharingPanel connection={{ ...connection, ...more }} onNavigateAway={() => {}} />,
    {
      user,
    },
  );
}

test("the first press makes a share and shows it; a refused one shows nothing", async () => {
  const { service } = serviceWith();
  let opened = 0;
  await openView(<ConnectionShareButton connection={connection} onOpen={() => opened++} />, { user: {} });
  // The working handler is kept aside so that the same button can be refused first and succeed
  // afterwards.
  const create = service.answers["POST /connection_shares"];
  service.answers["POST /connection_shares"] = () => refuse(403, "Only the owner may share it");
  await userEvent.click(page.getByRole("button", { name: "Share" }));
  await expect.element(page.getByText("Only the owner may share it")).toBeVisible();
  expect(opened).toBe(0);
  service.answers["POST /connection_shares"] = create;
  await userEvent.click(page.getByRole("button", { name: "Share" }));
  // What opens gives the focus back there.
  await expect.element(page.getByRole("button", { name: "Share (1)" })).toHaveFocus();
  expect(opened).toBe(1);
});

test("who is taken out and let in again is in the end in", async () => {
  const { changes } = serviceWith(ben);
  await openPanel();
  // A locator looks the element up anew each time it is used, so `row` also finds the row that
  // appears after Ben is added again.
  const row = page.getByRole("group", { name: "Ben Okafor" });
  await userEvent.click(row.getByRole("button", { name: "Remove" }));
  await expect.element(row).not.toBeInTheDocument();
  await userEvent.fill(page.getByRole("combobox"), "Ben");
  await userEvent.click(page.getByRole("option", { name: "Ben Okafor" }));
  await expect.element(row).toBeVisible();
  const grantee = { grantee_type: "user", grantee_user_id: "ben" };
  // Two separate requests in the order of the clicks, each with the other list empty: the second
  // doesn't cancel or repeat the first.
  expect(changes).toEqual([
    { add_grantees: [], remove_grantees: [grantee] },
    { add_grantees: [grantee], remove_grantees: [] },
  ]);
});

test("a share is named, restricted and given up", async () => {
  const { changes, service } = serviceWith(ben);
  await openPanel();
  const name = page.getByRole("textbox", { name: "Share name" });
  // A name of nothing but blanks is emptied on leaving the field and isn't sent, which the count
  // of two changes further down confirms.
  await userEvent.fill(name, "   ");
  await userEvent.tab();
  await expect.element(name).toHaveValue("");
  await userEvent.fill(name, " For support ");
  // This click also takes the focus out of the name field, so the trimmed name is sent ahead of
  // the restriction.
  await userEvent.click(page.getByRole("button", { name: "Read only" }));
  await userEvent.click(page.getByRole("menuitemradio", { name: "No access" }));
  await expect.element(page.getByText("Allows nothing")).toBeVisible();
  await expect.poll(() => changes).toHaveLength(2);
  expect(changes).toMatchObject([
    { label: "For support" },
    {
      policy: {
        default_access: "no_access",
        system_overrides: [{ system: "warehouse", access: "no_access" }],
      },
    },
  ]);
  await userEvent.click(page.getByRole("button", { name: "Stop sharing" }));
  await expect.element(page.getByText("This connection isn't shared.")).toBeVisible();
  expect(service.asked()).toContain("DELETE /connection_shares/share_1");
});

test("a name is kept when the dialog around it closes", async () => {
  const { changes } = serviceWith(ben);
  const screen = await openPanel();
  await userEvent.fill(page.getByRole("textbox", { name: "Share name" }), "For support");
  // Takes the panel away while the field still has the focus. No Tab or click comes before, so the
  // name must be sent as the view goes.
  await screen.rerender(null);
  await expect.poll(() => changes).toEqual([{ label: "For support" }]);
});

test("a disabled connection's share can only be made smaller", async () => {
  serviceWith(ben, scout);
  await openPanel({ enabled: false, disabled_reason: "Admins have switched it off." });
  await expect.element(page.getByText("Admins have switched it off. You can remove people")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Read only" })).toBeDisabled();
  await expect.element(page.getByRole("combobox")).not.toBeInTheDocument();
  // Names match by part unless `exact` is set: "Add" would also find "Added" or "Add another
  // share".
  await expect.element(page.getByRole("button", { name: "Add", exact: true })).toBeDisabled();
  await expect.element(page.getByRole("button", { name: "Add another share" })).not.toBeInTheDocument();
  await userEvent.click(
    page.getByRole("group", { name: "Ben Okafor" }).getByRole("button", { name: "Remove" }),
  );
  await expect.element(page.getByRole("group", { name: "Ben Okafor" })).not.toBeInTheDocument();
});

test("admins add a share for bots, others can't", async () => {
  serviceWith(scout);
  const screen = await openPanel();
  await userEvent.click(page.getByRole("button", { name: "Add", exact: true }));
  await expect.element(page.getByRole("button", { name: "Added" })).toHaveAttribute("aria-pressed", "true");
  await expect.element(page.getByText("Added by 1 person")).toBeVisible();
  // Two panels on one page would make the locators ambiguous. The service keeps its state, so the
  // second panel starts with Scout already added.
  await screen.unmount();
  await openPanel({}, { role: "member" });
  await expect.element(page.getByRole("button", { name: "Added" })).toBeDisabled();
});

/**
 * Everything here permits adding and nothing is added yet; the tests below switch single flags.
 */
const received: ReceivedConnectionShare = {
  id: "share_1",
  name: "Warehouse",
  owner: { id: "ben", email: "ben@northwind.example" },
  granted: true,
  available: true,
  enabled: true,
  installable: true,
  installed: false,
  restriction_system_key: "warehouse",
  policy: { default_access: { key: "no_access", label: "No access" } },
  tool_names: [],
};

test("adding a received share reads the connections anew, also when it fails", async () => {
  const service = fakeService({
    "PUT /users/ana/connection_shares/share_1/installation": () => refuse(409, "It was just taken back"),
    "GET /connection_shares": { data: { shares: [], restriction_system_key: "" } },
    "GET /connections": { data: [] },
  });
  await openView(<ReceivedShareView share={received} />, { user: {} });
  await expect
    .element(page.getByText("Add it to use it with ben@northwind.example's credentials"))
    .toBeVisible();
  await expect.element(page.getByText("No access")).toBeVisible();
  await expect.element(page.getByText("Tools allowed")).toBeVisible();
  await userEvent.click(page.getByRole("button", { name: "Add" }));
  await expect.element(page.getByText("It was just taken back")).toBeVisible();
  // After the refusal the button is still there and has the focus again, so a keyboard user can
  // try once more.
  await expect.element(page.getByRole("button", { name: "Add" })).toHaveFocus();
  expect(service.asked()).toContain("PUT /users/ana/connection_shares/share_1/installation");
});

// Each row gives the text to expect, the flags that differ from `received` and the one button
// left, or null for none. The last share is neither installed nor installable, so there is nothing
// to remove or add.
test.each<[string, Partial<ReceivedConnectionShare>, string | null]>([
  ["no longer shared with you", { granted: false, installable: false, installed: true }, "Remove"],
  ["needs to reconnect it", { available: false, installed: true }, "Remove"],
  ["has disabled Warehouse, so you can't add it", { enabled: false, installable: false }, null],
])("a share that is unusable says so: %s", async (text, more, button) => {
  await openView(<ReceivedShareView share={{ ...received, ...more }} />, { user: {} });
  await expect.element(page.getByText(text)).toBeVisible();
  // `elements()` doesn't wait, so the text has to be visible before the buttons are read.
  const names = page.getByRole("button").elements();
  expect(names.map(({ textContent }) => textContent)).toEqual(button ? [button] : []);
});
