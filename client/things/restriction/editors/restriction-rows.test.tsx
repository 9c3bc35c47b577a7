/*
 * Runs the rows in a browser against a fake service and checks what clicks and typing do to the
 * policy. `Row` keeps a policy in React state, applies the real edit functions to it, and copies
 * it to the module's `policy` on each render, where `accessOf` and `resources` read it. What they
 * return is therefore the state last rendered. The service is made anew before each test, and a
 * test may change its answer before it opens the view.
 */
import { useState } from "react";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { RestrictionActionType, RestrictionSystemSchema } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import {
  withoutResource,
  withResource,
  withResourceAccess,
  withSystemAccess,
} from "@/client/things/restriction/policy/edit-policy";
import type { RestrictionPolicy } from "@/client/things/restriction/policy/restriction-policy";
import { DefaultAccessRow } from "./default-access-row";
import { SystemRestrictionRow } from "./system-restriction-row";

/**
 * An action writes unless the second argument says that it reads.
 */
const action = (type: string, is_read_action = false): RestrictionActionType => ({
  type,
  label: type,
  kind: "messages",
  resource_types: ["channel"],
  is_read_action,
});
/**
 * The tests rely on this mixture: one level that grants writing and two that don't, one action
 * that reads and three that don't, and `shared` as a kind that is read-only.
 */
const slack: RestrictionSystemSchema = {
  key: "slack",
  label: "Slack",
  connected: true,
  required: true,
  access_levels: [
    { key: "full_access", label: "Full access", grants_write_actions: true },
    { key: "read_only", label: "Read only", grants_write_actions: false },
    { key: "no_access", label: "No access", grants_write_actions: false },
  ],
  resource_types: [
    {
      type: "channel",
      label: "Channel",
      input_type: "string",
      options_endpoint: "/restrictions/resources/slack/channel",
      options_endpoint_params: { first: 5 },
      kind_from_option_field: "kind",
      read_only_kinds: ["shared"],
    },
  ],
  action_types: [action("Read", true), action("Post"), action("React"), action("Invite")],
};

/**
 * Undefined until `Row` first renders, so `accessOf` and `resources` may be called only after
 * `openView`.
 */
let policy: RestrictionPolicy;
const accessOf = () => policy.systemOverrides[0]?.access;
const resources = () => policy.systemOverrides[0]?.resource_overrides ?? [];

interface RowProps {
  readonly schema: RestrictionSystemSchema;
  readonly openingLock?: string;
}

/**
 * Starts at `read_only` without resources, which is why the tests open the system's menu by a
 * button named "Read only".
 */
function Row({ schema, openingLock }: RowProps) {
  const [state, setState] = useState<RestrictionPolicy>({
    defaultAccess: "full_access",
    systemOverrides: [
      {
        systemKey: "slack",
        systemLabel: "Slack",
        systemIconUrl: null,
        access: "read_only",
        resource_overrides: [],
      },
    ],
  });
  policy = state;
  const [restriction] = state.systemOverrides;
  if (!restriction) return null;
  // The edits start from the `state` of this render, so one has to be rendered before the next is
  // made, or the later would undo the earlier.
  return (
    <SystemRestrictionRow
      schema={schema}
      openingLock={openingLock}
      restriction={restriction}
      onAccessChange={(access) => setState(withSystemAccess(state, "slack", access))}
      onRemove={() => {}}
      onAddResourceOverride={(resource) => setState(withResource(state, "slack", resource))}
      onUpdateResourceOverrideAccess={(resource_type, resource_id, access) =>
        setState(withResourceAccess(state, "slack", { resource_type, resource_id }, access))
      }
      onRemoveResourceOverride={(resource_type, resource_id) =>
        setState(withoutResource(state, "slack", { resource_type, resource_id }))
      }
    />
  );
}

let service: ReturnType<typeof fakeService>;
/**
 * Method and path without the query: a request that ends in `?first=5` is answered under this key
 * too.
 */
const OPTIONS = "GET /restrictions/resources/slack/channel";
beforeEach(() => {
  // The two options differ in kind and in address, so that `support` is both read-only and without
  // a web address to link to.
  service = fakeService({
    [OPTIONS]: {
      data: [
        { key: "launch", label: "launch", url: "https://slack.example/launch", data: { kind: "public" } },
        { key: "support", label: "support", url: "javascript:alert(1)", data: { kind: "shared" } },
      ],
    },
  });
});

test("who may open nothing further still chooses what is stricter", async () => {
  await openView(<Row schema={slack} openingLock="Only Ana can" />, { user: {} });
  await expect.element(page.getByRole("button", { name: "Add channel restriction" })).toBeDisabled();
  await userEvent.click(page.getByRole("button", { name: "Read only" }));
  // The level that would open more stays in the menu, marked as disabled and described by the
  // lock's text, so that the reason can be found.
  const open = page.getByRole("menuitemradio", { name: "Full access" });
  await expect.element(open).toHaveAttribute("aria-disabled", "true");
  await expect.element(open).toHaveAccessibleDescription("Only Ana can");
  await userEvent.click(page.getByRole("menuitemradio", { name: "No access" }));
  expect(accessOf()).toBe("no_access");
});

test("single actions are allowed in a menu that stays open, and a level takes their place", async () => {
  await openView(<Row schema={slack} />, { user: {} });
  await userEvent.click(page.getByRole("button", { name: "Read only" }));
  // The system is `required` and the row isn't given `allowRemovingRequiredSystem`, so its menu
  // must offer no removal.
  await expect.element(page.getByRole("menuitem", { name: "Remove" })).not.toBeInTheDocument();
  await userEvent.click(page.getByRole("menuitem", { name: "Custom..." }));
  await userEvent.click(page.getByRole("menuitemcheckbox", { name: "Post" }));
  // The first ticked action replaces the level `read_only` with a list. The next click needs the
  // menu to be still open.
  expect(accessOf()).toEqual(["Post"]);
  await userEvent.click(page.getByRole("menuitem", { name: "Select all" }));
  // The order counts: "Post" was chosen already and stays first, and the missing types follow in
  // the schema's order.
  expect(accessOf()).toEqual(["Post", "Read", "React", "Invite"]);
  await userEvent.click(page.getByRole("menuitem", { name: "Clear all" }));
  // An empty list is still a custom access, distinct from the level `no_access` that the next
  // click sets.
  expect(accessOf()).toEqual([]);
  await userEvent.click(page.getByRole("menuitemradio", { name: "No access" }));
  expect(accessOf()).toBe("no_access");
});

test("a resource where nothing may be changed is added with what only reads", async () => {
  await openView(<Row schema={slack} />, { user: {} });
  const add = page.getByRole("button", { name: "Add channel restriction" });
  await userEvent.click(add);
  await expect.element(page.getByRole("option", { name: "support" })).toBeVisible();
  // The schema's `options_endpoint_params` have to arrive as the query of the first request.
  expect(new URL(service.requests[0]?.url ?? "").search).toBe("?first=5");
  await userEvent.click(page.getByRole("option", { name: "support" }));
  // The option's `kind` field says "shared", which is among the `read_only_kinds`, so the resource
  // starts at `read_only`. The recipient typed in a later test has no such kind and starts at
  // `full_access`.
  expect(resources()).toMatchObject([
    { resource_type: "channel", resource_id: "support", resource_kind: "shared", access: "read_only" },
  ]);
  // Searching within the group is needed because the system's own button is named "Read only" as
  // well.
  const support = page.getByRole("group", { name: "support" });
  // The address of `support` begins with `javascript:`, so its row has no link.
  await expect.element(support.getByRole("link")).not.toBeInTheDocument();
  await userEvent.click(support.getByRole("button", { name: "Read only" }));
  await expect.element(page.getByRole("menuitemradio", { name: "No access" })).toBeVisible();
  // For a read-only resource the writing level is left out of the menu, whereas a lock keeps it
  // there and disables it.
  await expect.element(page.getByRole("menuitemradio", { name: "Full access" })).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");

  await userEvent.click(add);
  // Waiting for `launch` first shows that the list has arrived. Before that, `support` would be
  // absent too and the next check would prove nothing.
  await expect.element(page.getByRole("option", { name: "launch" })).toBeVisible();
  await expect.element(page.getByRole("option", { name: "support" })).not.toBeInTheDocument();
});

test("a list that the system refuses says why", async () => {
  // Set before the view opens, so that the first request already meets the refusal.
  service.answers[OPTIONS] = () => refuse(409, "Reconnect Slack to see its channels");
  await openView(<Row schema={slack} />, { user: {} });
  await userEvent.click(page.getByRole("button", { name: "Add channel restriction" }));
  await expect.element(page.getByText("Reconnect Slack to see its channels")).toBeVisible();
});

test("what isn't listed is typed in", async () => {
  // This type has no `options_endpoint`, which makes the picker show its text field instead of the
  // search.
  const byAddress = {
    ...slack,
    resource_types: [{ type: "address", label: "Recipient", input_type: "email_address" as const }],
  };
  await openView(<Row schema={byAddress} />, { user: {} });
  await userEvent.click(page.getByRole("button", { name: "Add recipient restriction" }));
  // The match has to be exact, or "Add recipient restriction" would fit the name as well.
  await expect.element(page.getByRole("button", { name: "Add", exact: true })).toBeDisabled();
  await userEvent.fill(page.getByRole("textbox", { name: "Enter recipient" }), " mila@northwind.example ");
  await userEvent.keyboard("{Enter}");
  // The id is the typed text without the spaces around it.
  expect(resources()).toMatchObject([{ resource_id: "mila@northwind.example", access: "full_access" }]);
});

test("a system that is closed until it is named isn't among those with the default access", async () => {
  // It differs from Slack in starting at `no_access`: the row mustn't name it among the systems
  // that have the default access, yet has to offer it for adding.
  const email = { ...slack, key: "email", label: "Email", initial_access: "no_access", korvel_native: true };
  const added: string[] = [];
  await openView(
    <DefaultAccessRow
      availableSystems={[email as RestrictionSystemSchema, slack]}
      defaultAccessLevels={slack.access_levels ?? []}
      defaultAccess="full_access"
      onDefaultAccessChange={() => {}}
      onAddSystem={({ key }) => added.push(key)}
    />,
  );
  // Once Slack is shown the row has been drawn, so the absence of Email below means something.
  await expect.element(page.getByText("Slack", { exact: true })).toBeVisible();
  await expect.element(page.getByText("Email")).not.toBeInTheDocument();
  await userEvent.click(page.getByRole("button", { name: "Add app restriction" }));
  await userEvent.click(page.getByRole("option", { name: "Email" }));
  expect(added).toEqual(["email"]);
});
