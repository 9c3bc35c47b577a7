/*
 * Drives the share dialog in a browser against a faked service and looks at what is shown and what
 * is sent. openDialog sets up one folder named Research, a parent named Product and the answers to
 * each request, then hands back the means to change those answers, the bodies saved so far and
 * whether the dialog asked to close. The tests cover a list that changed meanwhile, taking over
 * the parent's access, locking oneself out, and a viewer who can't change anything.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { CanvasPermission, Folder } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { makeGrant } from "@/client/things/sharing/model/grants";
import { ShareFolderDialog } from "./share-folder-dialog";

/**
 * The id is the name, so a request body shows at a glance whom it is about.
 */
const [ben, mila, noah] = ["Ben", "Mila", "Noah"].map((full_name) => ({ id: full_name, full_name }));
/**
 * Ana's entry as the one who made the folder. It can't be changed, and the expected bodies below
 * don't contain it.
 */
const creator = makeGrant({
  grantee_type: "user",
  grantee_user: ana,
  permission_level: "owner",
  source: "creator",
  mutable: false,
});
const viewer = (grantee_user: CanvasPermission["grantee_user"]) =>
  makeGrant({ grantee_type: "user", grantee_user, permission_level: "viewer" });

/**
 * Fields in `more` win over the defaults, so a test names just what matters to it.
 */
async function openDialog(more: Partial<Folder> = {}) {
  const folder: Folder = { id: "Research", name: "Research", parent_id: null, ...more };
  const bodies: unknown[] = [];
  // Product lets in Noah, who is not in Research; his row can therefore come from nowhere but the
  // parent.
  const service = fakeService({
    "GET /folders/Research": () => Response.json({ data: folder }),
    "GET /folders/Product": { data: { id: "Product", name: "Product", permissions: [viewer(noah)] } },
    "GET /users": { data: [ben, mila] },
    "GET /groups": { data: [] },
    "PUT /folders/Research/permissions": async (sent: Request) => {
      // Bodies are kept by this answer alone: a test that swaps it for a refusal records nothing
      // for that attempt.
      bodies.push(await sent.json());
      return Response.json({ data: folder });
    },
  });
  // `open` stays true whatever the dialog asks for, so closing is read from these calls and not
  // from what is on screen.
  const changes: boolean[] = [];
  await openView(<ShareFolderDialog folder={folder} open onOpenChange={(isOpen) => changes.push(isOpen)} />, {
    user: { organization: { id: "org_1", name: "Northwind" } },
  });
  return { ...service, folder, bodies, isClosed: () => changes.includes(false) };
}

/**
 * Exact, so that a name that is part of a longer one doesn't match two rows.
 */
const row = (name: string) => page.getByRole("group", { name, exact: true });

test("who lost access meanwhile doesn't get it back with somebody else's change", async () => {
  const { answers, bodies, folder, isClosed } = await openDialog({
    permissions: [creator, viewer(ben), viewer(mila)],
  });
  await row("Mila").getByRole("button", { name: "Viewer" }).click();
  await page.getByRole("menuitemradio", { name: "Editor" }).click();
  // Swapped after the dialog has loaded: it still shows Ben, while the read just before saving no
  // longer finds him.
  answers["GET /folders/Research"] = { data: { ...folder, permissions: [creator, viewer(mila)] } };
  await page.getByRole("button", { name: "Save" }).click();
  await expect.poll(isClosed).toBe(true);
  // Mila's change is applied to the fresh list, so Ben is absent. The body has no
  // inherit_parent_permissions, because the switch wasn't touched.
  expect(bodies).toEqual([
    { permissions: [{ grantee_type: "user", grantee_user_id: "Mila", permission_level: "editor" }] },
  ]);
});

test("a folder shows whom it would let in before it takes over the list above it", async () => {
  const { answers, bodies, isClosed } = await openDialog({
    parent_id: "Product",
    inherit_parent_permissions: false,
    permissions: [creator],
  });
  // While the folder doesn't inherit, the parent's people aren't listed.
  await expect.element(row("Noah")).not.toBeInTheDocument();
  const toggle = page.getByRole("switch", { name: /Inherit permissions from parent folder/ });
  await toggle.click();
  await expect
    .element(page.getByRole("region", { name: "Inherited from Product" }))
    .toContainElement(row("Noah").element());
  // Back to the saved value: nothing is left to save, and the button reads "Done" again.
  await toggle.click();
  await expect.element(page.getByRole("button", { name: "Done" })).toBeVisible();
  await toggle.click();

  const save = answers["PUT /folders/Research/permissions"];
  // The first save is refused. The dialog has to stay open and keep the choice, so that a second
  // press on "Save" can send it.
  answers["PUT /folders/Research/permissions"] = () => refuse(500, "Busy");
  await page.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByText(/Busy/)).toBeVisible();
  expect(isClosed()).toBe(false);
  answers["PUT /folders/Research/permissions"] = save;
  await page.getByRole("button", { name: "Save" }).click();
  await expect.poll(isClosed).toBe(true);
  // One body, since the refused attempt didn't reach the recording answer. The list is empty
  // because the creator's entry isn't sent and nobody else was added.
  expect(bodies).toEqual([{ permissions: [], inherit_parent_permissions: true }]);
});

test("who is let in by the folder above alone is asked before shutting themselves out", async () => {
  // Ana owns the folder through the parent alone, while the direct owner is Ben. Turning
  // inheritance off would leave her without an entry.
  const above = makeGrant({ ...creator, source: "inherited", inherited: true, mutable: false });
  await openDialog({
    parent_id: "Product",
    inherit_parent_permissions: true,
    permissions: [{ ...creator, grantee_user: ben }, above],
  });
  const toggle = page.getByRole("switch", { name: /Inherit permissions from parent folder/ });
  await toggle.click();
  await expect.element(page.getByRole("alertdialog")).toHaveTextContent("Remove yourself from this folder?");
  await page.getByRole("button", { name: "Cancel" }).click();
  // Cancelling leaves the switch as it was.
  await expect.element(toggle).toBeChecked();
});

test("whoever doesn't own a folder only sees who has access", async () => {
  // Ana is a viewer here, so the field for adding people gives way to a note about owners.
  await openDialog({
    permissions: [
      { ...viewer(ana), mutable: false },
      { ...viewer(ben), mutable: false },
    ],
  });
  await expect.element(row("Ben")).toBeVisible();
  await expect.element(page.getByText("Only owners can change who has access")).toBeVisible();
  await expect.element(page.getByPlaceholder("Add people or groups...")).not.toBeInTheDocument();
});
