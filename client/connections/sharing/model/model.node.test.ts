/*
 * Tests the rules of sharing without any view: which connections a user may share, how grantees
 * are summed up and checked, what access a share gives, and how edits are queued. Small builders
 * make the connections, grantees and shares, so a case names only what matters to it. The queue
 * test answers each save by hand and so controls when the next edit may go out.
 */
import { expect, test, vi } from "vitest";
import type { AccessLevel, Connection, ConnectionShare, McpServer, ShareGrantee } from "@/api/types";
import { createShareEditQueue } from "./share-edit-queue";
import { type ConnectionShareEdit, shareUpdateBody, withShareEdits } from "./share-edits";
import { summarizeShareGrantees, toShareGrantees } from "./share-grantees";
import { getAllowsNothingWarning, getShareSystemOverride } from "./share-restriction";
import { isOwnerManagedConnection } from "./shareable-connection";

/**
 * `more` is spread last and overrides the server's own fields. The defaults describe a server that
 * "ana" made and may share.
 */
const server = (more: Partial<McpServer> = {}): Partial<Connection> => ({
  id: "mcp_s_1",
  data: {
    type: "mcp",
    can_edit: true,
    can_delete: true,
    mcp_server: {
      id: "mcp_s_1",
      name: "Warehouse",
      protocol: "http",
      auth_type: "custom",
      creator_id: "ana",
      ...more,
    },
  },
});

// Each refused row differs in one respect from an accepted one. The sign-in has a server made by
// "ben" like the refused row after it, and is accepted for its connection id.
test.each<[string, boolean, Partial<Connection>]>([
  ["an account in an outside service", true, { id: "oauth_acc_1", data: { type: "pipedream" } }],
  ["an offer of the catalogue", false, { id: "app_1", data: { type: "pipedream" } }],
  ["a broken account", false, { id: "oauth_acc_1", connected: false, data: { type: "pipedream" } }],
  ["an account of the client's own kind", false, { id: "oauth_acc_1", data: { type: "native" } }],
  ["a sign-in at a server", true, { ...server({ creator_id: "ben" }), id: "mcp_oat_1" }],
  ["one's own server", true, server()],
  ["somebody else's server", false, server({ creator_id: "ben" })],
  ["a server that everybody has", false, server({ shared_with_org: true })],
  ["a server on one's own machine", false, server({ protocol: "stdio" })],
  ["a server where each signs in", false, server({ auth_type: "oauth" })],
])("%s is one's own to share: %s", (_name, expected, more) => {
  // The row is spread over this base, so the broken account can turn `connected` off again.
  const connection: Connection = { name: "Warehouse", slug: "warehouse", connected: true, enabled: true };
  expect(isOwnerManagedConnection({ ...connection, ...more }, "ana")).toBe(expected);
});

const person = (id: string): ShareGrantee => ({ grantee_type: "user", grantee_user_id: id });
const group = (id: string): ShareGrantee => ({ grantee_type: "group", grantee_group_id: id });

// Each inner list holds the grantees of one share. "ben" in two shares counts as 1 person; "ben"
// and "mila" in different shares make 2. A share with the organization covers the single people,
// who are then not mentioned.
test.each<[string, ShareGrantee[][]]>([
  ["Not shared with anyone yet", [[]]],
  ["Shared with 1 person", [[person("ben")], [person("ben")]]],
  [
    "Shared with admins, 2 people, 1 group",
    [
      [group("a"), person("ben")],
      [person("mila"), { grantee_type: "admins" }],
    ],
  ],
  ["Shared with everyone", [[person("ben")], [{ grantee_type: "organization" }]]],
])("%s", (text, lists) => {
  expect(summarizeShareGrantees(lists.map((grantees) => ({ grantees })))).toBe(text);
});

test("a share is for nobody outside the organisation", () => {
  // Wrapped in a function, so that `expect` makes the call and can catch what it throws.
  expect(() => toShareGrantees([{ grantee_type: "public" }])).toThrow("Unknown grantee type");
});

/**
 * Without `access` the share has no override at all, which is the case where the default applies.
 */
const share = (version: number, access?: AccessLevel): ConnectionShare => ({
  id: "share_1",
  connection_id: "mcp_s_1",
  name: "Warehouse",
  owner: { id: "ana" },
  grantees: [],
  version,
  policy: {
    system_overrides: access
      ? [
          {
            key: "warehouse",
            label: "Warehouse",
            access: { key: access as never, label: "" },
            resource_overrides: [],
          },
        ]
      : [],
  },
});
const setAccess = (access: AccessLevel): ConnectionShareEdit => ({
  kind: "restriction",
  // Replaces the access only and keeps the rest of the restriction it is given.
  change: (restriction) => ({ ...restriction, access }),
});

test("a share that says nothing of its system lets people read, and one that allows nothing is marked", () => {
  const restriction = getShareSystemOverride(share(1).policy, "warehouse");
  expect(restriction.access).toBe("read_only");
  expect(getAllowsNothingWarning(restriction)).toBeUndefined();
  // An empty list names nothing that is allowed, unlike a missing override, which falls back to
  // reading.
  const closed = { ...restriction, access: [] };
  expect(getAllowsNothingWarning(closed)?.label).toBe("Allows nothing");
});

test("edits go out one by one, each made to what the service has confirmed", async () => {
  const failure = new Error("Refused");
  const failures: unknown[] = [];
  const sent: unknown[] = [];
  // One entry for each save, in the order of sending, so `answers[0]` settles the first edit.
  const answers: { resolve: (share: ConnectionShare) => void; reject: (error: Error) => void }[] = [];
  const onSaved = vi.fn();
  const queue = createShareEditQueue(share(1), {
    save(edit, confirmed) {
      // Records which version an edit was built on together with what would be sent for it.
      sent.push([confirmed.version, shareUpdateBody(edit, confirmed, "warehouse").policy?.system_overrides]);
      return new Promise((resolve, reject) => answers.push({ resolve, reject }));
    },
    reportFailure: (error) => failures.push(error),
    onSaved,
  });
  // What a user would see: the confirmed share with all waiting edits laid over it.
  const shownAccess = () => {
    const { share: current, edits } = queue.getState();
    return withShareEdits(current, edits, "warehouse").restriction.access;
  };
  const body = (access: AccessLevel) => [{ system: "warehouse", access, resource_overrides: [] }];

  queue.edit(setAccess("no_access"));
  queue.edit(setAccess("full_access"));
  queue.edit(setAccess(["query"]));
  expect(shownAccess()).toEqual(["query"]);
  // The first edit is sent within the call of `edit`, so no waiting is needed here. The other two
  // stay in the queue, though the last one already decides what is shown.
  expect(sent).toEqual([[1, body("no_access")]]);

  answers[0]?.reject(failure);
  await vi.waitFor(() => expect(sent).toHaveLength(2));
  // The refused edit is reported and dropped. Nothing new was confirmed, so the second one is
  // still built on version 1.
  expect([failures, sent[1]]).toEqual([[failure], [1, body("full_access")]]);

  answers[1]?.resolve(share(2, "full_access"));
  await vi.waitFor(() => expect(sent).toHaveLength(3));
  // The answer to the second edit brought version 2, and the third is built on that.
  expect(sent[2]).toEqual([2, body(["query"])]);
  // One edit is still unanswered, and the callback waits for the whole queue.
  expect(onSaved).not.toHaveBeenCalled();

  answers[2]?.reject(failure);
  // Asked for while the queue still runs, so the promise also covers the call of `onSaved`.
  await queue.settled();
  // Called once for the three edits, and even though the last of them failed.
  expect(onSaved).toHaveBeenCalledOnce();
  // A list that was read before doesn't bring the old access back.
  queue.receive(share(1));
  // Version 1 is older than the confirmed 2 and is ignored. The refused third edit has left the
  // queue, so the access of the second one shows.
  expect(shownAccess()).toBe("full_access");
});
