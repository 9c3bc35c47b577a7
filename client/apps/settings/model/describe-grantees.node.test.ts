/*
 * Checks the line that describes who has access, in a table where each list of grantees is
 * described twice: with levels and without. The reader is passed as the id "me", so an entry with
 * that id should come out as "you". The cases cover the order of names, shortening, entries for
 * the whole organization, and people who are listed twice.
 */
import { expect, test } from "vitest";
import type { CanvasPermission, PermissionLevel } from "@/api/types";
import { describeGrantees } from "./describe-grantees";

/**
 * The name is also the id, so two entries for "Bob" are one person. The surname never shows in the
 * expected texts, as the first name is preferred.
 */
const user = (name: string, permission_level: PermissionLevel): CanvasPermission => ({
  grantee_type: "user",
  grantee_user: { id: name, first_name: name, full_name: `${name} Ruiz` },
  permission_level,
});
const me = (level: PermissionLevel) => user("me", level);
const design: CanvasPermission = {
  grantee_type: "group",
  grantee_group: { id: "design", name: "Design" },
  permission_level: "editor",
};
const admins: CanvasPermission = { grantee_type: "admins", permission_level: "editor" };
const organization = (permission_level: PermissionLevel): CanvasPermission => ({
  grantee_type: "organization",
  permission_level,
});
/**
 * Has a user but another type of grantee, so no name is found for it and it drops out of the text.
 */
const asked: CanvasPermission = { ...user("Eve", "viewer"), grantee_type: "request_access" };

test.each([
  { list: [], text: "No one", alone: "No one" },
  { list: [me("owner")], text: "Only you can edit", alone: "Only you" },
  { list: [user("Bob", "viewer")], text: "Only Bob can view", alone: "Only Bob" },
  {
    list: [user("Alice", "editor"), me("editor"), user("Bob", "viewer")],
    text: "You and Alice can edit, Bob can view",
    alone: "You, Alice and Bob",
  },
  {
    list: ["Ann", "Ben", "Cid", "Dan", "Eva"].map((name) => user(name, "editor")),
    text: "Ann, Ben and 3 others can edit",
    alone: "Ann, Ben and 3 others",
  },
  { list: [organization("viewer")], text: "Everyone can view", alone: "Everyone" },
  { list: [organization("viewer"), design], text: "Everyone can view, Design can edit", alone: "Everyone" },
  { list: [organization("editor"), me("owner")], text: "Everyone can edit", alone: "Everyone" },
  { list: [admins, design], text: "Admins and Design can edit", alone: "Admins and Design" },
  // Somebody with two entries is named once, by what they may do most; who only asked has nothing yet.
  { list: [user("Bob", "viewer"), user("Bob", "editor")], text: "Only Bob can edit", alone: "Only Bob" },
  { list: [me("owner"), asked], text: "Only you can edit", alone: "Only you" },
])("$text", ({ list, text, alone }) => {
  // Five editors, for example, give two names and 5 - 2 = 3 others in both forms.
  expect(describeGrantees(list, "me")).toBe(text);
  expect(describeGrantees(list, "me", { levels: false })).toBe(alone);
});
