/*
 * Drives the dropdown menu through a real page: opening, picking, staying open, disabled triggers,
 * focus and keys that bubble in from elsewhere. The tests render a small menu, act on it mostly
 * through `userEvent` and find elements by role, so they check what the page shows and not the
 * parts' inner state. Two work differently: one fires the overlay close event, and the last calls
 * `runHandlersTrackingPrevent` on a plain object.
 */
import type { ComponentProps } from "react";
import { createPortal } from "react-dom";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Dialog, DialogContent, DialogTrigger } from "@/client/kit/overlays/dialog";
import {
  DropdownMenu,
  DropdownMenuContent,
  type DropdownMenuProps,
  DropdownMenuTrigger,
  useDropdownMenuOpen,
} from "./dropdown-menu";
import {
  DropdownMenuCheckboxItem,
  DropdownMenuItem,
  type DropdownMenuItemProps,
} from "./dropdown-menu-items";
import { runHandlersTrackingPrevent } from "./menu-events";
import { closeAllOverlays, OverlayCloseEventContext } from "./overlay-close";

/**
 * `menu` goes to the root and all other props to the single item, so one props object can set up
 * either end.
 */
function Actions({ menu, ...item }: DropdownMenuItemProps & { menu?: DropdownMenuProps }) {
  return (
    <DropdownMenu {...menu}>
      <DropdownMenuTrigger>Actions</DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuItem {...item}>Rename</DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

test("picking an item runs its handlers, closes the menu and returns to its button", async () => {
  const calls: string[] = [];
  const screen = await render(
    <Actions onClick={() => calls.push("click")} onSelect={() => calls.push("select")} />,
  );
  const trigger = screen.getByRole("button", { name: "Actions" });

  await userEvent.click(trigger);
  await expect.element(screen.getByRole("menu", { name: "Actions" })).toBeVisible();
  // ArrowDown moves to the only item and Enter activates it, so the click handlers are run here by
  // a key press.
  await userEvent.keyboard("{ArrowDown}{Enter}");

  await expect.element(screen.getByRole("menu")).not.toBeInTheDocument();
  // The order is part of the contract: `onSelect` runs after `onClick`.
  expect(calls).toEqual(["click", "select"]);
  await expect.element(trigger).toHaveFocus();
});

// Each case stops the closing at another place: the prevented default is noticed after the
// handlers ran, `closeOnClick` skips the call to `close`, and with `open: true` the call is made
// but the owner's value wins.
test.each<[string, DropdownMenuItemProps & { menu?: DropdownMenuProps }]>([
  ["a handler prevents the default", { onSelect: (event) => event.preventDefault() }],
  ["the item doesn't close it", { closeOnClick: false }],
  ["its owner keeps it open", { menu: { open: true } }],
])("the menu stays open when %s", async (_, props) => {
  const handled = vi.fn();
  const screen = await render(<Actions {...props} onClick={handled} />);
  // Only the case with an owner passes `menu`, and its menu is up from the first render.
  if (!props.menu) await userEvent.click(screen.getByRole("button"));
  await userEvent.click(screen.getByRole("menuitem"));
  // Proves that the click arrived, so the menu didn't stay open merely because nothing happened.
  expect(handled).toHaveBeenCalledOnce();
  await expect.element(screen.getByRole("menuitem")).toBeVisible();
});

test("checking an item keeps its state with the caller", async () => {
  const change = vi.fn();
  const screen = await render(
    <DropdownMenu defaultOpen>
      <DropdownMenuTrigger>View</DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuCheckboxItem checked onCheckedChange={(checked) => change(checked)}>
          Archived
        </DropdownMenuCheckboxItem>
      </DropdownMenuContent>
    </DropdownMenu>,
  );
  await expect.element(screen.getByRole("menuitemcheckbox")).toBeChecked();
  await userEvent.click(screen.getByRole("menuitemcheckbox"));
  // `checked` is fixed at true, so a click asks for false. The row changes nothing itself; it only
  // reports the wish.
  expect(change).toHaveBeenCalledExactlyOnceWith(false);
});

// The first trigger renders a button that stays enabled in the DOM, so only the capture handlers
// can stop its events. The second is a button that is really disabled.
test("a disabled trigger keeps clicks from the row around it, whatever it renders", async () => {
  const rowClicked = vi.fn();
  const captured = vi.fn();
  const screen = await render(
    // biome-ignore lint/a11y: a row that is clickable as a whole
    <div onClick={rowClicked}>
      <DropdownMenu>
        <DropdownMenuTrigger disabled render={<UndisableableButton />} onClickCapture={captured}>
          Bare
        </DropdownMenuTrigger>
        <DropdownMenuTrigger disabled>Own</DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuItem>Rename</DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </div>,
  );
  // `force` skips the check that the target is enabled, which would hold the click back.
  await userEvent.click(screen.getByText("Bare"), { force: true });
  await userEvent.click(screen.getByText("Own"), { force: true });
  expect(rowClicked).not.toHaveBeenCalled();
  // The caller's own capture handler is replaced while the trigger is disabled, not merely run
  // first.
  expect(captured).not.toHaveBeenCalled();
  await expect.element(screen.getByRole("menu")).not.toBeInTheDocument();
});

// The portal puts the input outside the popup in the DOM, yet React still bubbles its events to
// the popup's key handler.
test("keys typed in a field that a menu opened elsewhere don't drive the menu", async () => {
  const screen = await render(
    <DropdownMenu defaultOpen modal={false}>
      <DropdownMenuTrigger>Actions</DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuItem>Rename</DropdownMenuItem>
        <DropdownMenuItem>Delete</DropdownMenuItem>
        {createPortal(<input aria-label="New name" />, document.body)}
      </DropdownMenuContent>
    </DropdownMenu>,
  );
  // It takes the focus a frame after it opens.
  await expect.element(screen.getByRole("menu")).toHaveFocus();
  const field = screen.getByRole("textbox");
  (field.element() as HTMLElement).focus();
  // Unguarded, "de" could find Delete by its text and ArrowDown could highlight a row.
  await userEvent.keyboard("de{ArrowDown}");
  await expect.element(field).toHaveFocus();
  await expect.element(field).toHaveValue("de");
  expect(document.querySelector("[data-highlighted]")).toBeNull();
});

test("the keyboard reaches an item that opens a dialog", async () => {
  const screen = await render(
    <Dialog>
      <DropdownMenu>
        <DropdownMenuTrigger>Actions</DropdownMenuTrigger>
        <DropdownMenuContent>
          <DialogTrigger render={<DropdownMenuItem />}>Rename…</DialogTrigger>
        </DropdownMenuContent>
      </DropdownMenu>
      <DialogContent aria-label="Rename">New name</DialogContent>
    </Dialog>,
  );
  await userEvent.tab();
  await userEvent.keyboard("{Enter}");
  // The dialog's trigger hands the item a role and tab index of its own; `menuItemProps` drops
  // them, or this lookup and the focus would fail.
  await expect.element(screen.getByRole("menuitem", { name: "Rename…" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByRole("dialog", { name: "Rename" })).toBeVisible();
  await userEvent.keyboard("{Escape}");
  // The item that opened the dialog went away with its menu, so focus has to return to the menu's
  // button.
  await expect.element(screen.getByRole("button", { name: "Actions" })).toHaveFocus();
});

test("only pages of floating windows close their menus when told to", async () => {
  const menu = (
    <DropdownMenu defaultOpen>
      <OpenState />
    </DropdownMenu>
  );
  const screen = await render(menu);
  closeAllOverlays();
  await expect.element(screen.getByRole("status")).toHaveTextContent("open");

  // The new provider at the root makes React mount the menu afresh, so `defaultOpen` applies
  // again.
  await screen.rerender(<OverlayCloseEventContext value={true}>{menu}</OverlayCloseEventContext>);
  closeAllOverlays();
  await expect.element(screen.getByRole("status")).toHaveTextContent("closed");
});

test("a handler that throws leaves the event as it was", () => {
  const preventDefault = () => {};
  const event = { preventDefault };
  const fail = () => {
    throw new Error("refused");
  };
  expect(() => runHandlersTrackingPrevent(event, [fail])).toThrow("refused");
  // Compares identity: the temporary wrapper must be gone even after a throw.
  expect(event.preventDefault).toBe(preventDefault);
});

/**
 * Takes `disabled` out of the props, so the DOM button never learns of it.
 */
function UndisableableButton({ disabled, ...props }: ComponentProps<"button">) {
  return <button type="button" {...props} />;
}

/**
 * Stands beside the popup, not in it, so it can still be read once the menu has closed. An
 * `output` has the role `status`.
 */
function OpenState() {
  return <output>{useDropdownMenuOpen() ? "open" : "closed"}</output>;
}
