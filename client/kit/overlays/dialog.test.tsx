/*
 * Checks dialogs in a real browser: where the focus goes, which presses close them, and the count
 * of dimming dialogs sent out as a window event. Focus and closing are tested through real keys
 * and clicks, since they depend on timing and on which element receives the event. The counting
 * tests compare whole lists that begin at 1, so no dialog may still be counted when they start.
 */
import { useState } from "react";
import { expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { Dialog, DialogContent, DialogTitle, DialogTrigger, preventDialogCloseOnEscClass } from "./dialog";
import { type DialogOverlayCount, dialogOverlayCountEvent, trackDialogOverlay } from "./overlay-count";

/**
 * Returns a live array that grows with each event. Call it before rendering, or the first count is
 * missed.
 */
function listenToCounts(): number[] {
  const counts: number[] = [];
  const listen = (event: Event) => counts.push((event as CustomEvent<DialogOverlayCount>).detail.count);
  window.addEventListener(dialogOverlayCountEvent, listen);
  onTestFinished(() => window.removeEventListener(dialogOverlayCountEvent, listen));
  return counts;
}

test("a dialog opened from a menu by keyboard gives focus back to the menu's button", async () => {
  const onOpenChange = vi.fn();
  const screen = await render(
    <Dialog onOpenChange={onOpenChange}>
      <DropdownMenu>
        <DropdownMenuTrigger>Canvas</DropdownMenuTrigger>
        <DropdownMenuContent>
          <DialogTrigger render={<DropdownMenuItem />}>Rename</DialogTrigger>
        </DropdownMenuContent>
      </DropdownMenu>
      <DialogContent>
        <DialogTitle>Rename canvas</DialogTitle>
        <input aria-label="Field" />
      </DialogContent>
    </Dialog>,
  );
  const menuButton = screen.getByRole("button", { name: "Canvas" });
  menuButton.element().focus();
  await userEvent.keyboard("{Enter}");
  // The next Enter goes to the focused element, so the item must have the focus first.
  await expect.element(screen.getByRole("menuitem", { name: "Rename" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByLabelText("Field")).toHaveFocus();
  // One call only: the menu closing behind the dialog must not be taken for the dialog closing.
  expect(onOpenChange.mock.calls.map(([open]) => open)).toEqual([true]);

  await userEvent.keyboard("{Escape}");
  // The menu item that opened the dialog is gone by now. The way back leads from its menu, through
  // `aria-labelledby`, to the button.
  await expect.element(menuButton).toHaveFocus();
});

test("a double click opens a dialog, and a press beside it closes it", async () => {
  const screen = await render(
    <Dialog>
      <DialogTrigger>Open</DialogTrigger>
      <DialogContent>
        <DialogTitle>Options</DialogTitle>
      </DialogContent>
    </Dialog>,
  );
  // A locator searches anew at each use, so it can be made before the dialog exists.
  const dialog = screen.getByRole("dialog");
  // The second click lands on the new backdrop with a click count of 2, and the dialog refuses to
  // close for an outside press above 1.
  await userEvent.dblClick(screen.getByRole("button", { name: "Open" }));
  await expect.element(dialog).toBeVisible();
  // A dialog that is fading out is still visible, so being visible alone wouldn't prove that it
  // stays.
  await expect.element(dialog).not.toHaveAttribute("data-ending-style");
  // A single press near the window's corner, outside the centred popup, has a count of 1 and
  // closes it.
  await userEvent.click(document.body, { position: { x: 2, y: 2 } });
  await expect.element(dialog).not.toBeInTheDocument();
});

/**
 * Closes in the same click that saves. The button stays in the page while the dialog fades out,
 * where the second click of a double click can still reach it.
 */
function SavingDialog({ onSave }: { readonly onSave: () => void }) {
  const [open, setOpen] = useState(true);
  const save = () => {
    onSave();
    setOpen(false);
  };
  return (
    <Dialog open={open} onOpenChange={setOpen}>
      <DialogContent>
        <DialogTitle>Options</DialogTitle>
        <button type="button" onClick={save}>
          Save
        </button>
      </DialogContent>
    </Dialog>
  );
}

test("a double click on the button that saves and closes a dialog saves once", async () => {
  const save = vi.fn();
  const screen = await render(<SavingDialog onSave={save} />);
  await userEvent.dblClick(screen.getByRole("button", { name: "Save" }));
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  // Counted after the dialog has gone, when the second click has had its chance.
  expect(save).toHaveBeenCalledOnce();
});

// Only the class of the element that receives Escape counts. "Search" carries it; "Inner" merely
// has a parent that does, so there Escape closes the dialog.
test("a field that needs Escape keeps the dialog open, an element inside such a field doesn't", async () => {
  const screen = await render(
    <Dialog defaultOpen>
      <DialogContent>
        <DialogTitle>Options</DialogTitle>
        <input aria-label="Search" className={preventDialogCloseOnEscClass} />
        <div className={preventDialogCloseOnEscClass}>
          <input aria-label="Inner" />
        </div>
      </DialogContent>
    </Dialog>,
  );
  const dialog = screen.getByRole("dialog");
  await userEvent.click(screen.getByLabelText("Search"));
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).toBeVisible();
  await userEvent.click(screen.getByLabelText("Inner"));
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).not.toBeInTheDocument();
});

/**
 * The upper dialog stands inside the lower one's content. The button changes only whether the
 * lower one is counted.
 */
function TwoDialogs() {
  const [isCounted, setIsCounted] = useState(true);
  return (
    <Dialog defaultOpen>
      <DialogContent shouldSyncMainWindowDimming={isCounted}>
        <DialogTitle>Lower</DialogTitle>
        <button type="button" onClick={() => setIsCounted(false)}>
          Stop counting
        </button>
        <Dialog>
          <DialogTrigger>Open upper</DialogTrigger>
          <DialogContent>
            <DialogTitle>Upper</DialogTitle>
          </DialogContent>
        </Dialog>
      </DialogContent>
    </Dialog>
  );
}

test("the desktop window hears how many dialogs dim the page", async () => {
  const counts = listenToCounts();
  const screen = await render(<TwoDialogs />);
  await userEvent.click(screen.getByText("Open upper"));
  // Polled, because the counts are sent from effects after rendering.
  await expect.poll(() => counts).toEqual([1, 2]);
  await userEvent.keyboard("{Escape}");
  await expect.poll(() => counts).toEqual([1, 2, 1]);
  await userEvent.click(screen.getByText("Stop counting"));
  // Turning the prop off runs the effect's cleanup, which counts down to 0 with the dialog still
  // open.
  await expect.poll(() => counts).toEqual([1, 2, 1, 0]);
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  // Closing a dialog that isn't counted sends nothing, so the list has not grown.
  expect(counts).toEqual([1, 2, 1, 0]);
});

// Tracking gives 1 and the first stop 0. The second stop sends 0 again instead of -1, and an
// overlay that isn't counted sends nothing.
test("the count never falls below nothing", () => {
  const counts = listenToCounts();
  const stop = trackDialogOverlay(true);
  stop();
  stop();
  trackDialogOverlay(false)();
  expect(counts).toEqual([1, 0, 0]);
});
