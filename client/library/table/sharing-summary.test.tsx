/*
 * Checks the type and label of `summarizeCanvasSharing` against a table of permission lists,
 * leaving the drawn components aside. Each case has Ben as creator and a user with a named
 * organization.
 */
import { expect, test } from "vitest";
import type { CanvasPermission } from "@/api/types";
import { ana } from "@/client/testing/open-view";
import { summarizeCanvasSharing } from "./sharing-summary";

/**
 * The name doubles as id, so a repeated "Mila" counts once and "Ben" matches the creator, whose
 * own grant must drop out.
 */
const person = (name: string): CanvasPermission => ({
  grantee_type: "user",
  grantee_user: { id: name, full_name: name },
});
const everyone: CanvasPermission = { grantee_type: "organization" };
const anyone: CanvasPermission = { grantee_type: "public" };
const admins: CanvasPermission = { grantee_type: "admins" };
const product: CanvasPermission = { grantee_type: "group", grantee_group: { id: "1", name: "Product" } };

// Missing permissions and a grant to the creator alone are both "private", but only the second
// gets a label. In the last row five people exceed the three that are named, hence "2 more".
test.each<[CanvasPermission[] | undefined, string, string]>([
  [undefined, "private", ""],
  [[person("Ben")], "private", "Private"],
  [[person("Ben"), admins], "groups", "Shared with admins"],
  [
    [anyone, person("Mila"), person("Noah"), person("Mila")],
    "public+users",
    "Anyone with the link can access, Shared with Mila, Noah",
  ],
  [
    [product, everyone, ...["Mila", "Noah", "Zoe", "Jonas", "Luca"].map(person)],
    "organization+groups+users",
    "Shared with Northwind, Shared with Product, Mila, Noah, Zoe, 2 more",
  ],
])("Ben's canvas is summed up: %j", (permissions, type, label) => {
  const canvas = { id: "memo_1", title: "Plan", creator: { id: "Ben" }, permissions } as const;
  const user = { ...ana, organization: { id: "org_1", name: "Northwind" } };
  const summary = summarizeCanvasSharing(
    { ...canvas, permissions: permissions && [...permissions] },
    user as never,
  );
  expect([summary.type, summary.label]).toEqual([type, label]);
});
