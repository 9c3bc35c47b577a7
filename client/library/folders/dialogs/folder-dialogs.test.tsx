/*
 * Runs the folder dialogs in a browser against a fake service, from the opening click to the
 * request sent and the resulting address or list. `open` prepares the answers, fills the folder
 * cache, renders an opener beside the dialog host and presses the button. Tests then act through
 * visible roles and labels, and check `bodies`, `requests`, `address` or the cached list. Some
 * replace an entry in `answers` after opening, to delay or refuse the next request.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Folder } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { FolderShareButton } from "@/client/library/folders/sharing/folder-share-button";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { FolderDialogHost, type FolderDialogRequest, useFolderDialog } from "./folder-dialog-host";

/**
 * Builds a top-level folder whose id is also its name, so that "Beta" serves in addresses and
 * labels alike. `more` is spread last and therefore overrides the defaults.
 */
const folder = (id: string, more: Partial<Folder> = {}): Folder => ({
  id,
  name: id,
  parent_id: null,
  type: "basic",
  permissions: [
    { grantee_type: "user", grantee_user: ana, permission_level: "owner", source: "creator", mutable: false },
  ],
  ...more,
});
const PRODUCT = folder("Product");
/**
 * Lies in Product and inherits its access, which is what makes a move ask for confirmation.
 */
const RESEARCH = folder("Research", { parent_id: "Product", inherit_parent_permissions: true });
const PEOPLE = folder("People");

/**
 * Stands in for a menu or row: the hook has to be called within a component, and the dialog itself
 * is shown by the host.
 */
function Opener({ request }: { readonly request: FolderDialogRequest }) {
  const showDialog = useFolderDialog();
  return (
    <button type="button" onClick={() => showDialog(request)}>
      Open
    </button>
  );
}

async function open(request: FolderDialogRequest) {
  const bodies: unknown[] = [];
  // Makes an answer that first records the JSON body sent. Only the POST and PATCH answers use it,
  // so `bodies` holds neither reads nor deletions.
  const keep = (answer: unknown) => async (sent: Request) => {
    bodies.push(await sent.json());
    return Response.json({ data: answer });
  };
  const service = fakeService({
    "GET /folders": { data: [PRODUCT, RESEARCH, PEOPLE], page_info: { has_next_page: false } },
    "GET /folders/Product": { data: PRODUCT },
    "GET /folders/Beta": { data: folder("Beta") },
    "POST /folders": keep(folder("Beta")),
    "PATCH /folders/Research": keep({ ...RESEARCH, parent_id: "People" }),
    "DELETE /folders/Product": { data: null },
  });
  // Puts the list in the cache before anything renders, so that `listed` has a starting point and
  // the dialogs know the folders at once.
  await appQueryClient.fetchQuery(allFoldersQueryOptions);
  const view = await openView(
    <>
      <Opener request={request} />
      <FolderShareButton folder={PRODUCT} />
      <FolderDialogHost />
    </>,
    { user: { organization: { id: "org_1", name: "Northwind" } }, address: "/folders" },
  );
  await page.getByRole("button", { name: "Open" }).click();
  return { ...view, ...service, bodies };
}

/**
 * Reads the cache without fetching, so a change seen here comes from the cache and not from this
 * call. It gives undefined while there is no list.
 */
const listed = () => appQueryClient.getQueryData(allFoldersQueryOptions.queryKey)?.data.map(({ id }) => id);

test("a new folder is offered to be shared and then opens", async () => {
  const { bodies, address } = await open({ kind: "create" });
  await expect.element(page.getByLabelText("Folder name")).toHaveFocus();
  // A second Enter creates no second folder.
  await userEvent.keyboard("  Beta  {Enter}{Enter}");
  await expect.element(page.getByRole("heading", { name: 'Share "Beta"' })).toBeVisible();
  // One entry proves that the second Enter sent nothing. It also shows that the spaces are trimmed
  // and that a missing `parentId` goes out as null.
  expect(bodies).toEqual([{ name: "Beta", parent_id: null }]);
  expect(listed()?.[0]).toBe("Beta");
  await page.getByRole("button", { name: "Done" }).click();
  await expect.poll(address).toBe("/folders/Beta");
});

test("a folder that is ready after its dialog was closed only joins the lists", async () => {
  const { answers, address } = await open({ kind: "create" });
  let finish = () => {};
  // Holds the answer back until `finish` is called, which leaves time to close the dialog while
  // the request is under way.
  answers["POST /folders"] = () =>
    new Promise((resolve) => {
      finish = () => resolve(Response.json({ data: folder("Beta") }));
    });
  await page.getByLabelText("Folder name").fill("Beta");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("button", { name: "Creating..." })).toBeDisabled();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  finish();
  // Waiting for the list first means that the late answer has been handled before the address is
  // checked.
  await expect.poll(listed).toContain("Beta");
  expect(address()).toBe("/folders");
  await page.getByRole("button", { name: "Open" }).click();
  // A new opening has a new key in the host, so the name typed earlier is gone.
  await expect.element(page.getByLabelText("Folder name")).toHaveValue("");
});

test("moving a folder that inherits access asks first, and never offers what lies in it", async () => {
  const { bodies } = await open({ kind: "move", folder: RESEARCH });
  await expect.element(page.getByRole("radio", { name: "Product" })).toBeChecked();
  // The current parent is still chosen, so there is no move to make yet.
  await expect.element(page.getByRole("button", { name: "Continue" })).toBeDisabled();
  await expect.element(page.getByRole("radio", { name: "Research" })).not.toBeInTheDocument();
  await page.getByText("People").click();
  await page.getByRole("button", { name: "Continue" }).click();
  await expect.element(page.getByRole("heading", { name: 'Move "Research" to "People"?' })).toBeVisible();
  await page.getByRole("button", { name: "Move" }).click();
  await expect.element(page.getByText('Folder moved to "People"')).toBeVisible();
  expect(bodies).toEqual([{ parent_id: "People" }]);
});

test.each([
  [false, "move_to_root"],
  [true, "delete"],
])("with its canvases: %s, deleting a folder says so and leaves its page", async (withCanvases, action) => {
  const { requests, router, address } = await open({ kind: "delete", folder: PRODUCT });
  // The user is sent home only from the folder's own page, so the test goes there first. The cast
  // gets a plain string past the router's typed routes.
  await router.navigate({ to: "/folders/Product" as never });
  if (withCanvases) await page.getByRole("switch", { name: /Delete canvases in Product/ }).click();
  await page.getByRole("button", { name: "Delete" }).click();
  await expect.poll(address).toBe("/home");
  const sent = requests.find(({ method }) => method === "DELETE");
  expect(new URL(sent?.url ?? "").searchParams.get("canvas_action")).toBe(action);
});

test("a folder's page tells who has access, and leads to what changes it", async () => {
  await open({ kind: "share", folder: PRODUCT });
  await page.getByRole("button", { name: "Done" }).click();
  // The share dialog has to be gone before the button behind it can be hovered.
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await page.getByRole("button", { name: "Manage" }).hover();
  await expect.element(page.getByText("Only you have access")).toBeVisible();
  await page.getByRole("button", { name: "Manage" }).click();
  await expect.element(page.getByRole("heading", { name: "Share folder" })).toBeVisible();
});

test("a refused name stays in the field", async () => {
  const { answers } = await open({ kind: "rename", folder: RESEARCH });
  // Replaced after opening, so that just the rename is refused.
  answers["PATCH /folders/Research"] = () => refuse(403, "You don't have access to this folder");
  await page.getByRole("textbox", { name: "Name" }).fill("Findings");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText(/You don't have access to this folder/)).toBeVisible();
  await expect.element(page.getByRole("textbox", { name: "Name" })).toHaveValue("Findings");
});
