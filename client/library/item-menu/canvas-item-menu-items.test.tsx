import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Canvas } from "@/api/types";
import { DropdownMenu, DropdownMenuContent } from "@/client/kit/menus/dropdown-menu";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { CanvasItemMenuItems } from "./canvas-item-menu-items";

test.each<[string, Partial<Canvas>, string[]]>([
  ["its owner", { current_permission_level: "owner" }, ["Rename...", "Delete"]],
  ["an editor", { current_permission_level: "editor" }, ["Rename..."]],
  ["a reader", { current_permission_level: "viewer" }, []],
  ["whom the link alone lets in", { type: "shared" }, []],
])("%s is offered only the changes of a canvas that are theirs", async (_, access, expected) => {
  fakeService();
  const canvas: Canvas = { id: "memo_1", title: "Plan", type: "detailed", ...access };
  await openView(
    <DropdownMenu open>
      <DropdownMenuContent>
        <CanvasItemMenuItems canvas={canvas} type="dropdown" />
      </DropdownMenuContent>
    </DropdownMenu>,
    { user: ana },
  );
  await expect.element(page.getByRole("menuitem", { name: "Copy link" })).toBeVisible();
  const changes = page.getByRole("menuitem", { name: /^(Rename|Delete)/ }).elements();
  expect(changes.map(({ textContent }) => textContent)).toEqual(expected);
});

test("the menu tells where a canvas comes from and what it cost", async () => {
  fakeService({ "GET /usage/by-canvas/memo_1": { data: { total_credits: "12.40" } } });
  const canvas: Canvas = {
    id: "memo_1",
    title: "Plan",
    type: "detailed",
    folder: { id: "folder_1", name: "Product" },
    creator: { id: "ben", full_name: "Ben Okafor" },
    created_at: "2024-03-04T10:00:00.000Z",
  };
  await openView(
    <DropdownMenu open>
      <DropdownMenuContent>
        <CanvasItemMenuItems canvas={canvas} type="dropdown" />
      </DropdownMenuContent>
    </DropdownMenu>,
    { user: ana },
  );
  for (const text of ["In Product", "Created by Ben Okafor", "March 4, 2024", "12 credits this month"]) {
    await expect.element(page.getByText(text)).toBeVisible();
  }
});
