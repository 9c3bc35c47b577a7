/*
 * Opens context menus with real clicks in a browser and checks both sides of the contract: an
 * enabled region mounts its popup on first use and keeps it afterwards, a disabled one neither
 * opens nor suppresses the browser's menu.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "./context-menu";
import { ContextMenuItem } from "./context-menu-items";

function Row({ disabled = false, onClick }: { disabled?: boolean; onClick?: () => void }) {
  return (
    <ContextMenu>
      <ContextMenuTrigger disabled={disabled}>Launch plan</ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuItem onClick={onClick}>Rename</ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  );
}

test("a secondary click opens the menu, picking an item closes it", async () => {
  const rename = vi.fn();
  const screen = await render(<Row onClick={rename} />);
  expect(document.querySelector("[role=menu]"), "a menu never opened costs nothing").toBeNull();

  await userEvent.click(screen.getByText("Launch plan"), { button: "right" });
  await userEvent.click(screen.getByRole("menuitem", { name: "Rename" }));
  expect(rename).toHaveBeenCalledOnce();
  // Finding by role skips hidden elements, so this passes once the menu is closed, although the
  // selector below still finds its element.
  await expect.element(screen.getByRole("menu")).not.toBeInTheDocument();
  expect(document.querySelector("[role=menu]"), "once opened it stays in the page, hidden").not.toBeNull();
});

test("a disabled region leaves the click to the platform's own menu", async () => {
  const prevented = vi.fn();
  // On the window the event arrives after it has bubbled through the region and React's root, so
  // `defaultPrevented` already tells whether a handler there kept the platform's menu away.
  const listen = (event: Event) => prevented(event.defaultPrevented);
  window.addEventListener("contextmenu", listen);
  const screen = await render(<Row disabled />);
  await userEvent.click(screen.getByText("Launch plan"), { button: "right" });
  window.removeEventListener("contextmenu", listen);

  expect(prevented).toHaveBeenCalledExactlyOnceWith(false);
  expect(document.querySelector("[role=menu]")).toBeNull();
});
