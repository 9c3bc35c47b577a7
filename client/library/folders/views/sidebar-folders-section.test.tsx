/*
 * Drives the sidebar's folder section in a browser against a fake service: moves by drag and drop,
 * collapsing, the keyboard, an empty list and a failed load. Most tests go through openSection,
 * which draws the section and returns the service, so that a test can read back which requests
 * were made. Drags are dispatched as events from script, and moves are counted by their PATCH
 * requests.
 */
import { expect, test } from "vitest";
import { type Locator, page, userEvent } from "vitest/browser";
import type { Folder } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { SidebarFoldersSection } from "./sidebar-folders-section";

/**
 * The name doubles as the id, so links, request paths and stored keys can be written with the same
 * word.
 */
const folder = (id: string, parent_id: string | null, inherit_parent_permissions = false): Folder => ({
  id,
  name: id,
  parent_id,
  type: "basic",
  inherit_parent_permissions,
  permissions: [{ grantee_type: "user", grantee_user: ana, permission_level: "owner" }],
});
/**
 * Product holds Research, which holds Interviews; *People* stands beside Product. Research alone
 * inherits its parent's permissions, so taking it out changes access and asks first, while
 * Interviews moves without a question. The asterisks would turn into emphasis if a name were read
 * as markdown.
 */
const FOLDERS = [
  folder("Product", null),
  folder("Research", "Product", true),
  folder("Interviews", "Research"),
  folder("*People*", null),
];

async function openSection(folders = FOLDERS) {
  const service = fakeService({
    "GET /folders": { data: folders, page_info: { has_next_page: false } },
    "GET /users/me/pinned-items": { data: [], page_info: { has_next_page: false } },
  });
  // Each folder answers its own PATCH with its record plus the fields that were sent. The answer
  // to GET isn't touched, so a list fetched again still has the folders in their old places.
  for (const each of folders) {
    service.answers[`PATCH /folders/${each.id}`] = async (request: Request) =>
      Response.json({ data: { ...each, ...((await request.json()) as object) } });
  }
  await openView(
    <SidebarProvider>
      <SidebarFoldersSection />
    </SidebarProvider>,
    { user: {} },
  );
  return service;
}

/**
 * Exact, because a name would otherwise also match a longer one that contains it.
 */
const link = (name: string) => page.getByRole("link", { name, exact: true });
const moves = (service: ReturnType<typeof fakeService>) =>
  service.asked().filter((request) => request.startsWith("PATCH"));

/** The drag's events alone: a browser that is busy elsewhere may take a real one for a click. */
function drag(from: Locator, to: Locator): void {
  // One DataTransfer serves the whole drag, so that what dragstart writes is there at the drop.
  // The events must bubble to reach handlers on elements around the link, and be cancelable for
  // preventDefault to have an effect.
  const dataTransfer = new DataTransfer();
  const fire = (target: Locator, type: string) =>
    target.element().dispatchEvent(new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true }));
  fire(from, "dragstart");
  for (const type of ["dragenter", "dragover", "drop"]) fire(to, type);
  fire(from, "dragend");
}

test("a folder dropped on another one moves there, and first asks when access changes with it", async () => {
  const service = await openSection();
  await expect.element(link("Research")).toBeVisible();

  drag(link("Interviews"), link("*People*"));
  // Names are text, never markdown.
  await expect.element(page.getByText('Moved "Interviews" to *People*')).toBeVisible();

  // The "Folders" link is the section's title, outside the rows, so a drop on it means the top
  // level. After Cancel, the earlier move of Interviews must still be the only PATCH.
  drag(link("Research"), link("Folders"));
  await expect.element(page.getByRole("alertdialog")).toHaveTextContent('Move "Research" to top level?');
  await page.getByRole("button", { name: "Cancel" }).click();
  expect(moves(service)).toEqual(["PATCH /folders/Interviews"]);

  drag(link("Research"), link("*People*"));
  await page.getByRole("button", { name: "Move" }).click();
  await expect.element(page.getByText('Moved "Research" to *People*')).toBeVisible();
});

test("a drop that would change nothing or close a circle is nobody's business", async () => {
  const service = await openSection();
  await expect.element(link("Research")).toBeVisible();
  // In turn: Product into its own grandchild, which would close a circle; Interviews into
  // Research, where it lies already; Product to the top level, where it stands already.
  drag(link("Product"), link("Interviews"));
  drag(link("Interviews"), link("Research"));
  drag(link("Product"), link("Folders"));
  // One that counts comes last: what the others started would be there by then.
  drag(link("Interviews"), link("Product"));
  await expect.poll(() => moves(service)).toEqual(["PATCH /folders/Interviews"]);
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
});

test("what lies in a collapsed folder stays hidden when the window opens again", async () => {
  await openSection();
  const toggle = page.getByRole("button", { name: "Folders in Product" });
  await toggle.click();
  await expect.element(toggle).toHaveAttribute("aria-expanded", "false");
  await expect.element(link("Research")).not.toBeInTheDocument();
  await expect.element(link("*People*")).toBeVisible();
  // The record starts empty and gains just the folder that was toggled, under its id.
  await expect.poll(() => localStorage.getItem("folder-collapsed-states")).toBe('{"Product":true}');
});

test("the Tab key stops once at each folder, whose buttons the arrow keys reach", async () => {
  await openSection();
  await expect.element(link("Research")).toBeVisible();
  // The arrow keys stay within Product's row: left from the link is the toggle, and three presses
  // to the right from there end on the menu button.
  (link("Product").element() as HTMLElement).focus();
  await userEvent.keyboard("{ArrowLeft}");
  await expect.element(page.getByRole("button", { name: "Folders in Product" })).toHaveFocus();
  await userEvent.keyboard("{ArrowRight}{ArrowRight}{ArrowRight}");
  const menu = page.getByRole("button", { name: "More actions" });
  await expect.element(menu).toHaveFocus();
  await expect.element(menu).toHaveAccessibleDescription("Product");
  // A single Tab leaves the row even from one of its buttons, and lands on the next folder's link
  // rather than its toggle.
  await userEvent.keyboard("{ArrowLeft}{Tab}");
  await expect.element(link("Research")).toHaveFocus();
  await userEvent.keyboard("{Tab}");
  await expect.element(link("Interviews")).toHaveFocus();
});

test("without folders the section offers to make the first one", async () => {
  await openSection([]);
  await expect.element(page.getByRole("button", { name: "New folder" })).toBeVisible();
});

test("a list that fails offers another try", async () => {
  // Set up by hand, since openSection's list succeeds.
  const { answers } = fakeService({ "GET /folders": () => refuse(500) });
  await openView(
    <SidebarProvider>
      <SidebarFoldersSection />
    </SidebarProvider>,
    { user: {} },
  );
  await expect.element(page.getByText("Couldn't load folders")).toBeVisible();
  // Replacing the answer lets the service recover before the retry is pressed.
  answers["GET /folders"] = { data: FOLDERS, page_info: { has_next_page: false } };
  await page.getByRole("button", { name: "Retry loading folders" }).click();
  await expect.element(link("Research")).toBeVisible();
});
