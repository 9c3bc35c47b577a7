/*
 * Runs the folders page in a browser against a fake service. One test follows the view from the
 * address into the request, compares the row menus with the user's permissions, and then switches
 * tabs to see list and address change.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Folder } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { FoldersPage } from "./folders-page";

const grant = (permission_level: "owner" | "viewer") =>
  [{ grantee_type: "user", grantee_user: ana, permission_level }] as const;
/**
 * A child comes before its parent here, and two names are empty to bring out the "Untitled folder"
 * label. Papers grants no more than viewing and its parent lists no permissions, so neither may
 * get a menu.
 */
const FOLDERS: Folder[] = [
  { id: "papers", name: "Papers", parent_id: "board", permissions: [...grant("viewer")] },
  { id: "board", name: "", parent_id: null, type: "restricted" },
  { id: "product", name: "Product", parent_id: null, permissions: [...grant("owner")] },
  { id: "research", name: "", parent_id: "product", permissions: [...grant("owner")] },
];

test("the list shows the view that its address names, and menus only to those who may change a folder", async () => {
  // The views stand in a row where there is room for them.
  await page.viewport(1000, 700);
  const { requests } = fakeService({
    "GET /folders": (request: Request) => {
      // The private view alone is empty; another view, or none, gets all four folders.
      const view = new URL(request.url).searchParams.get("view");
      return Response.json({ data: view === "private" ? [] : FOLDERS, page_info: { has_next_page: false } });
    },
  });
  const { address } = await openView(
    <SidebarProvider>
      <FoldersPage />
    </SidebarProvider>,
    { user: {}, address: "/folders?view=created" },
  );
  await expect.element(page.getByRole("link", { name: "Papers" })).toBeVisible();
  expect(new URL(requests[0]?.url ?? "").searchParams.get("view")).toBe("created");
  // The order matters too: the nameless Research folder must follow Product, in which it lies.
  const menus = page.getByRole("button", { name: /^More options for/ }).elements();
  expect(menus.map((button) => button.getAttribute("aria-label"))).toEqual([
    "More options for Product",
    "More options for Untitled folder",
  ]);

  await page.getByRole("button", { name: "Private" }).click();
  await expect.element(page.getByRole("heading", { name: "No folders match your filters" })).toBeVisible();
  await page.getByRole("button", { name: "All folders" }).click();
  await expect.element(page.getByRole("link", { name: "Product" })).toBeVisible();
  // Going back to all folders drops the parameter instead of writing view=all.
  expect(address()).toBe("/folders");
});
