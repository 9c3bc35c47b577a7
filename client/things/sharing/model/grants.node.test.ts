/*
 * Tests the functions that change an access list and those that turn it into what is sent. Most
 * cases build entries with `grant`, run one change and compare the short texts that `described`
 * makes, so order counts as well as content. The recurring theme is that inherited entries stay
 * untouched while the grantee's own entries change beside them.
 */
import { describe, expect, test } from "vitest";
import type { CanvasPermission, GranteeType, PermissionLevel } from "@/api/types";
import { createGrantUpdaters, grantRequestListsDiffer, grantsToRequestBody } from "./grant-requests";
import {
  applyStagedGrants,
  findOrganizationGrant,
  makeGrant,
  permissionListsDiffer,
  setAdminsGrant,
  setOrganizationGrant,
  setUserGrant,
} from "./grants";

const ben = { id: "ben", full_name: "Ben Okafor" };
const mila = { id: "mila", full_name: "Mila Novak" };
const design = { id: "design", name: "Design" };

/**
 * `more` is spread last here and again in `makeGrant`, so it can override the defaults `source:
 * "direct"` and `mutable: true`.
 */
const grant = (grantee_type: GranteeType, permission_level: PermissionLevel, more = {}): CanvasPermission =>
  makeGrant({ grantee_type, permission_level, ...more });
/**
 * `mutable: false` has to be given, as `makeGrant` would otherwise mark the entry as changeable.
 */
const inherited = { source: "inherited", inherited: true, mutable: false };

/** Who may do what, such as "user ben editor". */
const described = (list: readonly CanvasPermission[]) =>
  list.map((entry) =>
    [entry.grantee_type, entry.grantee_user?.id ?? entry.grantee_group?.id ?? entry.email]
      .concat(entry.permission_level ?? [], entry.source === "inherited" ? "inherited" : [])
      .filter(Boolean)
      .join(" "),
  );

describe("a person's access", () => {
  // The request holds Ben's user record. `setUserGrant` reads it before it removes the request,
  // which is why an approval needs no record passed in.
  const request = grant("request_access", "editor", { grantee_user: ben });
  test.each([
    ["an approved request becomes a grant", [request], ["ben", "editor"], ["user ben editor"]],
    ["a denied request goes", [request], ["ben", null], []],
    ["nobody is added without a record", [], ["ben", "viewer"], []],
    ["somebody new comes with their record", [], ["mila", "viewer", mila], ["user mila viewer"]],
    [
      "what a folder gives stays, and counts beside what is given here",
      [grant("user", "viewer", { grantee_user: ben, ...inherited }), request],
      ["ben", "editor"],
      ["user ben viewer inherited", "user ben editor"],
    ],
  ] as const)("%s", (_, list, [id, level, ...record], expected) => {
    // `record` holds one user or nothing. For Ben on the empty list there is no grant, request or
    // record to take a user from, so no entry is built and the list stays empty.
    expect(described(setUserGrant(list, id, level, ...record))).toEqual(expected);
  });

  test("an approved request can be changed and is sent", () => {
    const [entry] = setUserGrant([request], "ben", "editor");
    // `grantsToRequestBody` sends only mutable entries, so the approved grant must carry the flag
    // to be saved.
    expect(entry).toMatchObject({ mutable: true, grantee_user: ben });
  });
});

test("an organisation that a folder lets in is told from one that is let in here", () => {
  const list = [grant("organization", "viewer", inherited)];
  expect(described(setOrganizationGrant(list, null))).toEqual(["organization viewer inherited"]);
  // The inherited entry doesn't count as the organisation's own, so a second one is added after
  // it. The lookup must then prefer the later "editor" to the "viewer" that stands first.
  const both = setOrganizationGrant(list, "editor");
  expect(findOrganizationGrant(both)?.permission_level).toBe("editor");
});

test("picked grantees join the list, and those already there change their level", () => {
  const list = [grant("user", "viewer", { grantee_user: ben })];
  const staged = [
    grant("user", "editor", { grantee_user: ben }),
    grant("group", "editor", { grantee_group: design }),
    grant("organization", "viewer"),
    grant("admins", "editor"),
    grant("pending_invitation", "viewer", { email: "jo@example.com" }),
    grant("public", "viewer"),
  ];
  // Staged entries are applied one by one. Ben is in the list already, so he is raised in place;
  // the next four are added in their order. The public entry matches no case and changes nothing:
  // six staged entries leave a list of five.
  expect(described(applyStagedGrants(list, staged))).toEqual([
    "user ben editor",
    "group design editor",
    "organization viewer",
    "admins editor",
    "pending_invitation jo@example.com viewer",
  ]);
});

test("a list in another order lets the same people in", () => {
  const list = [grant("user", "viewer", { grantee_user: ben }), grant("admins", "editor")];
  // `reverse` works in place, hence the copy: otherwise both arguments would be the same array and
  // the check would prove nothing.
  expect(permissionListsDiffer(list, [...list].reverse())).toBe(false);
  expect(permissionListsDiffer(list, setAdminsGrant(list, "viewer"))).toBe(true);
});

describe("what is sent to save a list", () => {
  // Three of the seven entries are sent. The inherited organization and Mila's owner entry aren't
  // mutable; the public entry and the invitation are, but have no form in this kind of body.
  const list = [
    grant("user", "viewer", { grantee_user: ben }),
    grant("group", "editor", { grantee_group: design }),
    grant("organization", "viewer", inherited),
    grant("admins", "editor"),
    grant("public", "viewer"),
    grant("pending_invitation", "viewer", { email: "jo@example.com" }),
    grant("user", "owner", { grantee_user: mila, mutable: false, source: "creator" }),
  ];
  const [user, group, admins] = [
    { grantee_type: "user", grantee_user_id: "ben", permission_level: "viewer" },
    { grantee_type: "group", grantee_group_id: "design", permission_level: "editor" },
    { grantee_type: "admins", permission_level: "editor" },
  ] as const;

  test("leaves out what can't be changed here", () => {
    expect(grantsToRequestBody(list)).toEqual([user, group, admins]);
  });

  test("holds each grantee once after a change", () => {
    // `save` answers the list it gets, so each updater returns the very body it would send.
    const updaters = createGrantUpdaters(list, (sent) => sent);
    const raised = { ...user, permission_level: "editor" } as const;
    // A change takes the grantee out and adds them again at the end, so Ben now stands behind the
    // admins.
    expect(updaters.updateUserPermission("ben", "editor")).toEqual([group, admins, raised]);
    // Ben is back at "viewer": each updater starts from the list given at creation, not from the
    // result of the call before.
    expect(updaters.updateAdminsPermission(null)).toEqual([user, group]);
    expect(grantRequestListsDiffer([user, group], [group, user])).toBe(false);
    expect(grantRequestListsDiffer([user, group], [group, raised])).toBe(true);
  });
});
