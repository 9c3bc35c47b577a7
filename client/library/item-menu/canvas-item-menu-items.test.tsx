/*
 * Drives the canvas menu in a real browser page against a fake service, checking which entries
 * each kind of user gets and what moving, duplicating and deleting lead to. The shared `openMenu`
 * helper renders the dropdown, opens it and returns the service, the view and a filter over the
 * requests sent. Tests vary the canvas, the service's answers and the starting address. They then
 * click through the dialogs and read the messages, the address or the request bodies.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { Canvas, PromptBlueprint } from "@/api/types";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { FolderDialogHost } from "@/client/library/folders/dialogs/folder-dialog-host";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { CanvasItemMenuItems } from "./canvas-item-menu-items";

const blueprint: PromptBlueprint = {
  id: "blueprint_1",
  canvas_id: "memo_1",
  run_as_user: null,
  default_model: null,
  memory_canvas_id: null,
};

/**
 * The base canvas that tests spread and override. As it stands it is owned by the user and lies in
 * a folder, so the move, rename, remove and delete entries all appear.
 */
const plan: Canvas = {
  id: "memo_1",
  title: "Plan",
  type: "out",
  canvas_type: "default",
  folder: { id: "folder_1", name: "Product" },
  current_permission_level: "owner",
};

/** Opens the menu as a row's button does: it closes, and goes, with each choice. */
async function openMenu(canvas: Canvas, answers: Parameters<typeof fakeService>[0] = {}, address = "/") {
  // The caller's answers are spread last, so a test can replace a default answer as well as add
  // one.
  const service = fakeService({
    "GET /users/me/pinned-items": { data: [] },
    "GET /usage/by-canvas/memo_1": { data: { total_credits: "12.40" } },
    ...answers,
  });
  // The dialog host sits beside the menu, not inside it, so a folder dialog outlives the menu that
  // closes on choosing an entry. The pages give navigation somewhere to land, with `$` catching
  // the remaining addresses.
  const view = await openView(
    <>
      <DropdownMenu>
        <DropdownMenuTrigger>More</DropdownMenuTrigger>
        <DropdownMenuContent>
          <CanvasItemMenuItems canvas={canvas} type="dropdown" />
        </DropdownMenuContent>
      </DropdownMenu>
      <FolderDialogHost />
    </>,
    { user: ana, address, pages: { "/m/$canvasId": {}, "/a/$workflowId": {}, $: {} } },
  );
  await page.getByRole("button", { name: "More" }).click();
  // Waits until the entries are there, since a test may read them right afterwards with a call
  // that does not retry.
  await expect.element(page.getByRole("menuitem", { name: "Copy link" })).toBeVisible();
  // Filters the requests recorded up to the moment of the call, so it has to be called after the
  // action under test.
  const sent = (method: string) => service.requests.filter((request) => request.method === method);
  return { ...service, ...view, sent };
}

const choose = (name: string) => page.getByRole("menuitem", { name }).click();

/**
 * The order matters, because the permission test compares whole lists.
 */
const FOR_EVERYONE = ["Open in desktop app", "Pin to sidebar", "Share...", "Copy link", "Duplicate"];
/**
 * Puts the run entries between the desktop entry and the rest: `slice(1)` drops "Open in desktop
 * app" from the shared list so that it is not repeated.
 */
const RUN_NOW = ["Open in desktop app", "Run now", "Show all runs", ...FOR_EVERYONE.slice(1)];

// Each row overrides `plan` and lists the exact entries in order. For an automation's owner,
// `toSpliced(1, 0, "Activate")` inserts that entry before "Run now" without changing `RUN_NOW`.
// The folder of `plan` is still set for automations and runs, which shows that their menus ignore
// it.
test.each<[string, Partial<Canvas>, string[]]>([
  ["its owner", {}, [...FOR_EVERYONE, "Move to...", "Rename...", "Remove from folder (Product)", "Delete"]],
  [
    "an editor",
    { current_permission_level: "editor", folder: null },
    [...FOR_EVERYONE, "Move to...", "Rename..."],
  ],
  ["a reader", { current_permission_level: "viewer" }, FOR_EVERYONE],
  [
    "whom the link alone lets in",
    { type: "shared", current_permission_level: null },
    FOR_EVERYONE.filter((entry) => entry !== "Share..."),
  ],
  [
    "a reader of an automation",
    { canvas_type: "agent", current_permission_level: "viewer", prompt_blueprint: blueprint },
    RUN_NOW,
  ],
  [
    "the owner of an automation",
    { canvas_type: "agent", prompt_blueprint: blueprint },
    [...RUN_NOW.toSpliced(1, 0, "Activate"), "Rename...", "Delete"],
  ],
  [
    "the owner of a run",
    { canvas_type: "workflow_run", blueprint: { canvas_id: "memo_2" } },
    [
      ...["Open in desktop app", "Run automation again...", "Go to automation"],
      ...[...FOR_EVERYONE.slice(1), "Rename...", "Delete"],
    ],
  ],
  [
    "an admin who reads a skill",
    { canvas_type: "skill", installed: true, current_permission_level: "viewer" },
    [...FOR_EVERYONE, "Install for all usersAdmin", "Uninstall skill"],
  ],
])("%s is offered what they may do with it", async (_, access, expected) => {
  await openMenu({ ...plan, ...access });
  // `elements()` takes a snapshot without retrying. This works because `openMenu` has already
  // waited for the menu.
  const entries = page.getByRole("menuitem").elements();
  expect(entries.map(({ textContent }) => textContent)).toEqual(expected);
});

test("the menu tells where a canvas comes from and what it cost", async () => {
  const creator = { id: "ben", full_name: "Ben Okafor" };
  // 10:00 UTC falls on the same calendar day from UTC-10 to UTC+13, so the expected date holds in
  // those zones. The credits come from the default answer, "12.40" rounded to 12.
  await openMenu({ ...plan, creator, created_at: "2024-03-04T10:00:00.000Z" });
  for (const text of ["In Product", "Created by Ben Okafor", "March 4, 2024", "12 credits this month"]) {
    await expect.element(page.getByText(text)).toBeVisible();
  }
});

test("a canvas is moved once its change of access is confirmed, and a failure keeps the choice", async () => {
  const people = { id: "folder_2", name: "People" };
  const { answers, sent } = await openMenu(plan, {
    "GET /folders": { data: [plan.folder, people] },
    "PATCH /canvas/memo_1": () => refuse(403, "You can't add to this folder"),
  });
  await choose("Move to...");
  // The current folder starts out checked and "Continue" stays disabled until another one is
  // picked, so a move to the same place cannot be submitted.
  await expect.element(page.getByRole("radio", { name: "Product" })).toBeChecked();
  await expect.element(page.getByRole("button", { name: "Continue" })).toBeDisabled();
  await page.getByText("People").click();
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByRole("button", { name: "Move" }).click();
  await expect.element(page.getByText("You can't add to this folder")).toBeVisible();

  // Replaces the answer on the object the running service reads from, so the second "Move"
  // succeeds in the same dialog without choosing the folder again.
  answers["PATCH /canvas/memo_1"] = { data: { ...plan, folder: people } };
  await page.getByRole("button", { name: "Move" }).click();
  await expect.element(page.getByText("Canvas moved to People")).toBeVisible();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  // Skips the first PATCH, which was refused, and checks that the retry still carries the chosen
  // folder and no other field.
  const [, saved] = sent("PATCH");
  expect(await saved?.json()).toEqual({ folder_id: "folder_2" });
});

test("a copy can be opened from the message that tells of it", async () => {
  const copy = { ...plan, id: "memo_2" };
  const { address } = await openMenu(plan, { "POST /canvas/memo_1/duplicate": { data: copy } });
  await choose("Duplicate");
  await expect.element(page.getByText("Canvas duplicated")).toBeVisible();
  await page.getByRole("button", { name: "Open duplicate" }).click();
  // Navigation is asynchronous, so the address is polled instead of read once.
  await expect.poll(address).toBe("/m/memo_2");
});

// The third column is the address expected afterwards: deleting memo_1 from /m/memo_1 leads to
// /library, while on /m/memo_2 the user stays put.
test.each([
  ["its own page, which is left", "/m/memo_1", "/library"],
  ["another page, which stays", "/m/memo_2", "/m/memo_2"],
])("a canvas is deleted from %s", async (_, from, to) => {
  const { address } = await openMenu(plan, { "DELETE /canvas/memo_1": { data: null } }, from);
  await choose("Delete");
  const question = page.getByRole("alertdialog", { name: "Delete Plan?" });
  await question.getByRole("button", { name: "Delete" }).click();
  await expect.element(page.getByText("Canvas deleted")).toBeVisible();
  await expect.poll(address).toBe(to);
});

test("a deletion is told before the next page is there", async () => {
  const { router } = await openMenu(plan, { "DELETE /canvas/memo_1": { data: null } }, "/m/memo_1");
  // Navigation never settles here, so the message can appear only if the deletion does not wait
  // for it. The spy needs the router that `openMenu` returns and must be in place before the
  // deletion starts.
  vi.spyOn(router, "navigate").mockReturnValue(new Promise(() => {}));
  await choose("Delete");
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect.element(page.getByText("Canvas deleted")).toBeVisible();
});
