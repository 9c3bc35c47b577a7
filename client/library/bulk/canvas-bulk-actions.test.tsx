/*
 * Drives the bulk actions through a real table in the browser, with the server replaced by canned
 * answers per route. Each test renders rows, ticks them all, presses an action and then checks
 * both the messages on screen and the requests that went out. Several tests let one canvas succeed
 * and another fail or need no change, because a partial result must be reported as such.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas, PromptBlueprint } from "@/api/types";
import { DataTable } from "@/client/kit/table/data-table";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { useCanvasBulkActions } from "./use-canvas-bulk-actions";

type Options = Parameters<typeof useCanvasBulkActions>[0];

/**
 * Draws the dialogs beside the table, as the hook leaves that to its caller. Without them, Share
 * and Move to folder would open nothing.
 */
function Table({ rows, options }: { readonly rows: readonly Canvas[]; readonly options?: Options }) {
  const { bulkActions, moveToFolderDialog, shareDialog } = useCanvasBulkActions(options);
  return (
    <>
      {moveToFolderDialog}
      {shareDialog}
      <DataTable
        columns={[{ id: "title", header: "Title", cell: ({ row }) => row.original.title }]}
        data={rows}
        getRowId={({ id }) => id}
        bulkActions={bulkActions}
      />
    </>
  );
}

/**
 * The id is the title in lower case, which is why the canvas "Plan" is answered by the route
 * /canvas/plan. Owned by default, so a test spells out only the rows that aren't.
 */
const canvas = (title: string, more: Partial<Canvas> = {}): Canvas => ({
  id: title.toLowerCase(),
  title,
  type: "out",
  current_permission_level: "owner",
  ...more,
});
/**
 * The blueprint has an id of its own next to the canvas id. The cast allows a test to give only
 * the fields it cares about.
 */
const automation = (title: string, blueprint: Partial<PromptBlueprint>) =>
  canvas(title, {
    prompt_blueprint: {
      id: `blueprint_${title}`,
      canvas_id: title.toLowerCase(),
      ...blueprint,
    } as PromptBlueprint,
  });

/**
 * Ticks every row, so what an action leaves out is left out by the action and not by the
 * selection.
 */
async function select(rows: readonly Canvas[], options?: Options) {
  await openView(<Table rows={rows} options={options} />, { user: ana });
  await page.getByRole("checkbox", { name: "Select all" }).click();
}
/**
 * Exact, because "Move" would otherwise also match "Move to folder".
 */
const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

test("only one's own canvases are deleted, and what can't be is told", async () => {
  // One deletion works and one is refused. The third row has no route, as no request for it is
  // expected.
  const { asked } = fakeService({
    "DELETE /canvas/plan": { data: null },
    "DELETE /canvas/notes": () => refuse(500, "Try later"),
  });
  await select([canvas("Plan"), canvas("Notes"), canvas("Ben's", { current_permission_level: "editor" })]);
  await press("Delete");
  const alert = page.getByRole("alertdialog", { name: "Delete 2 canvases?" });
  await expect
    .element(alert)
    .toHaveTextContent("Only the 2 selected canvases you own will be deleted. This action cannot be undone.");
  // Looked up inside the alert, since the action bar has a Delete button as well.
  await alert.getByRole("button", { name: "Delete" }).click();
  await expect.element(page.getByText("1 canvas deleted")).toBeVisible();
  await expect.element(page.getByText("Try later")).toBeVisible();
  // The refused request counts too, so two means that both owned canvases were tried and the third
  // wasn't.
  expect(asked().filter((request) => request.startsWith("DELETE"))).toHaveLength(2);
});

// The same refusal in both wordings: the noun follows the selected rows, and a single automation
// is enough for "automations".
test.each<[string, Canvas[], string]>([
  [
    "canvases",
    [canvas("Plan", { current_permission_level: "viewer" })],
    "You can only delete canvases you own",
  ],
  [
    "automations",
    [{ ...automation("Digest", {}), current_permission_level: "viewer" }],
    "You can only delete automations you own",
  ],
])("others' %s aren't deleted", async (_, rows, message) => {
  fakeService();
  await select(rows);
  await press("Delete");
  await expect.element(page.getByText(message)).toBeVisible();
  // With nothing owned, the message takes the place of the question.
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
});

test("canvases move to a new folder, which Escape gives up before it gives up the dialog", async () => {
  const beta = { id: "folder_beta", name: "Beta" };
  // The second move is refused, so the later message speaks of one canvas although two were
  // selected.
  const { requests } = fakeService({
    "GET /folders": { data: [{ id: "folder_1", name: "Product" }] },
    "POST /folders": { data: beta },
    "PATCH /canvas/plan": { data: canvas("Plan", { folder: beta, folder_id: beta.id }) },
    "PATCH /canvas/notes": () => refuse(403, "Not yours"),
  });
  await select([canvas("Plan"), canvas("Notes")]);
  await press("Move to folder");
  await expect.element(page.getByRole("radio", { name: "Product" })).toBeVisible();
  await press("New folder");
  await expect.element(page.getByRole("textbox", { name: "Folder name" })).toHaveFocus();
  // Escape ends only the naming: the button for a new folder is there to be pressed again, and the
  // field then comes up empty, without the x.
  await userEvent.keyboard("x{Escape}");
  await press("New folder");
  await expect.element(page.getByRole("textbox", { name: "Folder name" })).toHaveValue("");
  await page.getByRole("textbox", { name: "Folder name" }).fill("Beta ");
  await userEvent.keyboard("{Enter}");
  // Nobody clicked this radio button; creating the folder selected it.
  await expect.element(page.getByRole("radio", { name: "Beta" })).toBeChecked();
  await press("Continue");
  await press("Move");
  await expect.element(page.getByText("canvas moved to Beta")).toBeVisible();
  await expect.element(page.getByText("Not yours")).toBeVisible();
  // The dialog closes even though one of the two moves failed.
  await expect.element(page.getByRole("dialog", { name: "Confirm move" })).not.toBeInTheDocument();
  // Includes the refused request. Comparing whole bodies shows that the folder id is the only
  // field sent.
  const moves = requests.filter(({ method }) => method === "PATCH");
  expect(await Promise.all(moves.map((request) => request.json()))).toEqual([
    { folder_id: "folder_beta" },
    { folder_id: "folder_beta" },
  ]);
});

test("sharing many gives nobody back what was taken from them meanwhile", async () => {
  // Uses the name as id as well, so the saved list can be checked by name.
  const grant = (name: string) => ({
    grantee_type: "user" as const,
    grantee_user: { id: name, full_name: name },
    permission_level: "editor" as const,
    mutable: true,
  });
  const { requests } = fakeService({
    "GET /users": { data: [{ id: "mila", full_name: "Mila", email: "mila@northwind.example" }] },
    "GET /groups": { data: [] },
    // Ben was taken out of the list after the table was read; Mila has the notes already.
    "GET /canvas/plan": { data: canvas("Plan", { permissions: [grant("noah")] }) },
    "GET /canvas/notes": { data: canvas("Notes", { permissions: [grant("mila")] }) },
    "PUT /canvas/plan/permissions": { data: canvas("Plan", { permissions: [grant("noah"), grant("mila")] }) },
  });
  // The lists in these rows are out of date compared with the answers above: the first still has a
  // person who is gone on the server. The third row isn't owned, hence "2 of 3" in the title.
  await select([
    canvas("Plan", { permissions: [grant("ben"), grant("noah")] }),
    canvas("Notes", { permissions: [] }),
    canvas("Ben's", { current_permission_level: "editor", permissions: [] }),
  ]);
  await press("Share");
  await expect.element(page.getByRole("dialog", { name: "Share 2 of 3 canvases" })).toBeVisible();
  await page.getByPlaceholder("Add people or groups...").fill("mila");
  await page.getByRole("option", { name: /Mila/ }).click();
  await press("Send");
  await expect.element(page.getByText("canvas shared")).toBeVisible();
  await expect.element(page.getByText("canvas already had this access")).toBeVisible();
  // A single save is expected, because the notes already give the picked person editor access. The
  // body holds the one person from the fresh list plus the new one; toMatchObject compares array
  // lengths, so a third entry would fail.
  const saves = requests.filter(({ method }) => method === "PUT");
  expect(await Promise.all(saves.map((request) => request.json()))).toMatchObject([
    { notify: true, permissions: [{ grantee_user_id: "noah" }, { grantee_user_id: "mila" }] },
  ]);
});

test("only automations that can start are activated, and canvases among them left alone", async () => {
  const trigger = { id: "1", type: "webhook" } as never;
  const { asked, requests } = fakeService({ "PATCH /blueprints/digest": { data: {} } });
  // Only Digest qualifies: Plan has no blueprint, Draft has no triggers and Report is already
  // enabled.
  await select(
    [
      canvas("Plan"),
      automation("Digest", { enabled: false, triggers: [trigger] }),
      automation("Draft", {}),
      automation("Report", { enabled: true, triggers: [trigger] }),
    ],
    { includeAgentToggle: true, includeMoveToFolder: false },
  );
  await press("Activate");
  await expect.element(page.getByText("1 automation activated")).toBeVisible();
  // Exactly one change, so the other three rows caused no PATCH at all.
  const changes = requests.filter(({ method }) => method === "PATCH");
  expect(await Promise.all(changes.map((request) => request.json()))).toEqual([
    { enabled: true, type: "agent" },
  ]);
  expect(asked()).toContain("PATCH /blueprints/digest");
});
