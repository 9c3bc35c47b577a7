/*
 * Checks which folder menu entries each permission level is offered, and in which order. Each case
 * renders the menu already open, for a folder with a single grant, and compares the entries' texts
 * with the expected list.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { PermissionLevel } from "@/api/types";
import { DropdownMenu, DropdownMenuContent } from "@/client/kit/menus/dropdown-menu";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { FolderItemMenuItems } from "./folder-item-menu-items";

// Each row gives the level, whether pinning comes first, and the full list in order. The editor's
// row sets the flag, which moves "Pin to sidebar" ahead of "New folder".
test.each<[PermissionLevel, boolean, string[]]>([
  [
    "owner",
    false,
    [
      "New folder",
      "New canvas",
      "Pin to sidebar",
      "Rename folder...",
      "Move folder...",
      "Share...",
      "Delete folder",
    ],
  ],
  [
    "editor",
    true,
    ["Pin to sidebar", "New folder", "New canvas", "Rename folder...", "Move folder...", "Share..."],
  ],
  ["viewer", false, ["New folder", "Pin to sidebar"]],
])("%ss are offered what they may do", async (permission_level, pinActionFirst, expected) => {
  fakeService();
  const permissions = [{ grantee_type: "user", grantee_user: ana, permission_level } as const];
  // Every handler is supplied in each case, so a missing entry is due to the permission level and
  // not to an absent callback.
  const doNothing = () => {};
  await openView(
    <DropdownMenu open>
      <DropdownMenuContent>
        <FolderItemMenuItems
          folder={{ id: "folder_1", name: "Plans", permissions }}
          type="dropdown"
          onRename={doNothing}
          onDelete={doNothing}
          onManageAccess={doNothing}
          onMove={doNothing}
          onCreateSubfolder={doNothing}
          pinActionFirst={pinActionFirst}
        />
      </DropdownMenuContent>
    </DropdownMenu>,
    { user: {} },
  );
  // `elements()` reads the page once without retrying, so the menu has to be there first.
  await expect.element(page.getByRole("menuitem", { name: "Pin to sidebar" })).toBeVisible();
  const entries = page.getByRole("menuitem").elements();
  expect(entries.map(({ textContent }) => textContent)).toEqual(expected);
});
