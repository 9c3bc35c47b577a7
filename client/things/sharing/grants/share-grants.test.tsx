/*
 * Runs ShareGrantsContent in a browser against a faked service and checks what it shows and which
 * lists it hands to replace. Most tests go through openAccess, whose permissions stay as they were
 * after a save; SavedAccess feeds each saved list back in. The helpers row, choose and levels find
 * a grantee's row, use its menu, and boil a saved list down to who has which level.
 */
import { useState } from "react";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CanvasPermission, PermissionGrant, PermissionLevel } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { makeGrant } from "@/client/things/sharing/model/grants";
import { ShareGrantsContent } from "./share-grants-content";

/**
 * The id is the first name in lower case, so "Ben Okafor" becomes "ben". Expected results below
 * name people by these ids.
 */
const people = ["Ben Okafor", "Mila Novak", "Noah Adler"].map((full_name) => {
  const id = full_name.split(" ", 1)[0]?.toLowerCase() ?? "";
  return { id, full_name, email: `${id}@northwind.example` };
});
/**
 * Noah is left without a name of his own, as he only turns up through the search.
 */
const [ben, mila] = people;
const makers = { id: "makers", name: "Makers", member_count: 1 };
/**
 * Only people can be made owner here, so a test that chooses "Owner" has to do it on a person's
 * row.
 */
const LEVELS = {
  user: ["viewer", "editor", "owner"],
  group: ["viewer", "editor"],
  admins: ["viewer", "editor"],
  organization: ["viewer", "editor"],
} as const;

const person = (grantee_user: CanvasPermission["grantee_user"], permission_level: PermissionLevel) =>
  makeGrant({ grantee_type: "user", grantee_user, permission_level });

beforeEach(() => {
  fakeService({
    "GET /users": (request: Request) => {
      // The service matches the query anywhere in the name and ignores case, so "noah" leaves one
      // of the three people.
      const words = new URL(request.url).searchParams.get("query")?.toLowerCase() ?? "";
      return Response.json({ data: people.filter((each) => each.full_name.toLowerCase().includes(words)) });
    },
    "GET /groups": { data: [makers] },
  });
});

/** A list that is shown anew after each save, as callers do it. */
function SavedAccess() {
  const [permissions, setPermissions] = useState([person(ben, "editor")]);
  // Saved grants carry only the person's id, while a row needs the whole user, so each is looked
  // up again in people. This works for grants to people only, which is all that the test using it
  // saves.
  const replace = (list: PermissionGrant[]) =>
    setPermissions(
      list.map(({ grantee_user_id, permission_level = "viewer" }) =>
        person(
          people.find(({ id }) => id === grantee_user_id),
          permission_level,
        ),
      ),
    );
  return (
    <ShareGrantsContent
      {...{ permissions, replace, levels: LEVELS }}
      defaultLevel="viewer"
      entityLabel="folder"
      analyticsCategory="test"
    />
  );
}

type ContentProps = Partial<Parameters<typeof ShareGrantsContent>[0]>;

async function openAccess(props: ContentProps) {
  // Later props win: the defaults, then those of openAccess, then those of a rerender. Each
  // rerender starts again from the first props, so what an earlier rerender added is gone unless
  // it is passed again.
  const view = (more: ContentProps = {}) => (
    <ShareGrantsContent
      permissions={[]}
      levels={LEVELS}
      defaultLevel="viewer"
      entityLabel="folder"
      analyticsCategory="test"
      {...props}
      {...more}
    />
  );
  const screen = await openView(view(), { user: { organization: { id: "org_1", name: "Northwind" } } });
  return { rerender: (more: ContentProps) => screen.rerender(view(more)) };
}

/**
 * GrantRowFrame gives each row the role "group" and the grantee's name as its label, which is what
 * this looks for.
 */
const row = (name: string) => page.getByRole("group", { name });
/**
 * Expects exactly one button in the row, the trigger of its menu. The item is then looked for in
 * the whole page, because menus are drawn outside the rows. Levels are radio items, while "Remove"
 * is a plain one and is found by its text.
 */
async function choose(name: string, item: string) {
  await userEvent.click(row(name).getByRole("button"));
  await userEvent.click(
    page.getByRole("menuitemradio", { name: item }).or(page.getByText(item, { exact: true })),
  );
}
/**
 * Groups and people are keyed by id; admins and the organization, which have none, by their type.
 * A list with Mila as viewer becomes { mila: "viewer" }.
 */
const levels = (list: PermissionGrant[] | undefined) =>
  Object.fromEntries(
    (list ?? []).map((entry) => [
      entry.grantee_user_id ?? entry.grantee_group_id ?? entry.grantee_type,
      entry.permission_level,
    ]),
  );

test("two quick changes are both saved, though the list was not refreshed in between", async () => {
  const saves: PermissionGrant[][] = [];
  // Holds the resolve function of each save, so that the test decides when a save is over.
  const waiting: (() => void)[] = [];
  const replace = (list: PermissionGrant[]) => {
    saves.push(list);
    return new Promise<void>((resolve) => waiting.push(resolve));
  };
  await openAccess({ permissions: [person(ben, "viewer"), person(mila, "viewer")], replace });
  await choose("Ben Okafor", "Editor");
  await choose("Mila Novak", "Owner");
  // The second change must wait for the first, so only one list has been handed over by now.
  expect(saves).toHaveLength(1);
  // Ends the first save, which lets the second one start.
  waiting[0]?.();
  await expect.poll(() => saves.length).toBe(2);
  // The permissions passed in still have Ben as viewer. His "editor" in the second list shows that
  // it was built on the first save and not on those props.
  expect(levels(saves[1])).toEqual({ ben: "editor", mila: "owner" });
});

test("a change that failed isn't saved with the next one", async () => {
  const saves: PermissionGrant[][] = [];
  const replace = async (list: PermissionGrant[]) => {
    // push returns the new length, so only the first save, which makes it 1, is refused. The list
    // is recorded either way.
    if (saves.push(list) === 1) throw new Error("no way");
  };
  await openAccess({ permissions: [person(ben, "viewer"), person(mila, "viewer")], replace });
  await choose("Ben Okafor", "Remove");
  await choose("Mila Novak", "Editor");
  // The first list lacks Ben because he was removed. That save failed, so the second list has him
  // back as viewer, with only Mila's change added.
  await expect.poll(() => saves.map(levels)).toEqual([{ mila: "viewer" }, { ben: "viewer", mila: "editor" }]);
});

test("whoever is picked gets the usual level; who has access isn't offered", async () => {
  await openView(<SavedAccess />, { user: {} });
  const field = page.getByRole("combobox");
  // Reads the options afresh on each call, which lets poll repeat it until the search has
  // answered.
  const offered = () =>
    page
      .getByRole("option")
      .elements()
      .map((option) => option.textContent);
  // Admins come first, then groups, then people. Ben is missing from the options because he
  // already has access.
  await userEvent.click(field);
  await expect
    .poll(offered)
    .toEqual([
      "AdminsOrganization admins",
      "MakersGroup · 1 member",
      "MMila Novakmila@northwind.example",
      "NNoah Adlernoah@northwind.example",
    ]);
  // Faster than any answer: the first letters alone found others too.
  await userEvent.keyboard("noah{Enter}");
  // The row appears only because SavedAccess passes the saved list back in; the picker doesn't add
  // rows itself.
  await expect.element(row("Noah Adler")).toBeVisible();
  await expect.element(field).toHaveValue("");
});

test("who may not change access reads it; where only access counts, levels are left out", async () => {
  // The two admin entries differ in source, which gives them separate rows. The inherited one is
  // also fixed.
  const permissions = [
    person(ben, "editor"),
    makeGrant({ grantee_type: "admins", permission_level: "editor" }),
    makeGrant({ grantee_type: "admins", permission_level: "viewer", source: "inherited", mutable: false }),
  ];
  // Neither replace nor onGrantChange is passed, so there are no updaters: no menus, no remove
  // buttons and no picker.
  const { rerender } = await openAccess({ permissions });
  await expect.element(row("Ben Okafor")).toHaveTextContent("Editor");
  expect(row("Admins").elements()).toHaveLength(2);
  expect(page.getByRole("button").elements()).toHaveLength(0);
  expect(page.getByRole("combobox").elements()).toHaveLength(0);

  // Now changes can be saved, but removeOnly keeps the picker away and hideLevels turns Ben's menu
  // into a single remove button.
  await rerender({ replace: () => {}, hideLevels: true, removeOnly: true });
  await expect.element(row("Ben Okafor").getByRole("button", { name: "Remove" })).toBeVisible();
  // With removeOnly and no grant to the organization there is nothing to take away, so general
  // access gets no update function and is only read.
  await expect.element(row("General access")).toHaveTextContent("Only those invited");
  expect(row("General access").getByRole("button").elements()).toHaveLength(0);
  expect(page.getByText("Editor").elements()).toHaveLength(0);
});

test("one's own access isn't given up by a slip", async () => {
  const saves: PermissionGrant[][] = [];
  const me = { id: "ana", full_name: "Ana Ruiz" };
  await openAccess({ permissions: [person(me, "owner")], replace: (list) => saves.push(list) });
  await expect.element(page.getByText("Ana Ruiz (you)")).toBeVisible();
  // Both attempts stop at a question first. Cancelling the change to viewer saves nothing, and
  // choosing "Remove" saves nothing until it is confirmed.
  await choose("Ana Ruiz", "Viewer");
  await userEvent.click(page.getByRole("button", { name: "Cancel" }));
  await choose("Ana Ruiz", "Remove");
  await expect.element(page.getByText("Remove yourself from this folder?")).toBeVisible();
  expect(saves).toEqual([]);
  await userEvent.click(page.getByRole("button", { name: "Remove" }));
  // One save with an empty list: the person's own grant was the only one.
  await expect.poll(() => saves).toEqual([[]]);
});
