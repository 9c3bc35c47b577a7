/*
 * Checks that in the desktop client the canvas and folder menus open their page in a new tab or
 * window through the provided window functions. The simulated desktop host is imported first, so
 * it is in place before the other modules load.
 */
import "@/client/testing/desktop-host";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { Canvas } from "@/api/types";
import { provideWindowTabs } from "@/client/core/navigation/window-tabs";
import { DropdownMenu, DropdownMenuContent } from "@/client/kit/menus/dropdown-menu";
import { FolderItemMenuItems } from "@/client/library/folders/menu/folder-item-menu-items";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { CanvasItemMenuItems } from "./canvas-item-menu-items";

// Set while the module loads, so the host can answer a token request from the first render on.
desktopHost.answer("get-access-token", () => "token");

const automation: Canvas = { id: "memo_1", title: "Digest", type: "out", canvas_type: "agent" };
const doNothing = () => {};

// The folder menu comes from `folders/menu`, not from the component of the same name beside this
// test, hence its other props. The last two columns are the path and title that both functions
// must receive: an automation goes to /a, a folder to /folders.
test.each([
  [
    "an automation",
    <CanvasItemMenuItems key="a" canvas={automation} type="dropdown" />,
    "/a/memo_1",
    "Digest",
  ],
  [
    "a folder",
    <FolderItemMenuItems
      key="f"
      folder={{ id: "folder_1", name: "" }}
      type="dropdown"
      onRename={doNothing}
      onDelete={doNothing}
      onManageAccess={doNothing}
    />,
    "/folders/folder_1",
    undefined,
  ],
])(
  "the desktop client opens %s in a tab behind the one in view, or in a window of its own",
  async (_item, items, path, title) => {
    fakeService({ "GET /users/me/pinned-items": { data: [] } });
    const openInBackground = vi.fn();
    const openInNewWindow = vi.fn(async () => {});
    // Provided before the view opens, so the entries find the mocks when they render.
    provideWindowTabs({ openInBackground, openInNewWindow });
    // `open` keeps the menu open after a choice, so the second entry can be clicked without
    // reopening it.
    await openView(
      <DropdownMenu open>
        <DropdownMenuContent>{items}</DropdownMenuContent>
      </DropdownMenu>,
      { user: {} },
    );
    await page.getByRole("menuitem", { name: "Open in new tab" }).click();
    expect(openInBackground).toHaveBeenCalledExactlyOnceWith(path, title);
    await page.getByRole("menuitem", { name: "Open in new window" }).click();
    expect(openInNewWindow).toHaveBeenCalledExactlyOnceWith(path, title);
    // The way into the desktop client is pointless inside it, so that entry must be absent from
    // both menus.
    await expect.element(page.getByRole("menuitem", { name: "Open in desktop app" })).not.toBeInTheDocument();
  },
);
