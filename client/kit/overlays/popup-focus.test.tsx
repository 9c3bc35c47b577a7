import { type ReactNode, useState } from "react";
import { expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { CommandInput, CommandList } from "@/client/kit/commands/command";
import { CommandDialog } from "@/client/kit/commands/command-dialog";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { Drawer, DrawerContent, DrawerTitle, DrawerTrigger } from "@/client/kit/panels/drawer";
import { AlertDialog, AlertDialogContent, AlertDialogTitle, AlertDialogTrigger } from "./alert-dialog";
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from "./dialog";
import { Popover, PopoverContent, PopoverTrigger } from "./popover";
import { SearchableSelect } from "./searchable-select";
import { Sheet, SheetContent, SheetTitle } from "./sheet";

const findOpener = () => document.querySelector<HTMLElement>("button");

interface OpenState {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** What shortcuts and buttons elsewhere open, too, has no trigger of its own. */
function WithButton({ children }: { readonly children: (state: OpenState) => ReactNode }) {
  const [open, onOpenChange] = useState(false);
  return (
    <>
      <button type="button" onClick={() => onOpenChange(true)}>
        Open
      </button>
      {children({ open, onOpenChange })}
    </>
  );
}

const OVERLAYS: Record<string, ReactNode> = {
  dialog: (
    <Dialog>
      <DialogTrigger>Open</DialogTrigger>
      <DialogContent>
        <DialogTitle>Rename</DialogTitle>
      </DialogContent>
    </Dialog>
  ),
  alert: (
    <AlertDialog>
      <AlertDialogTrigger>Open</AlertDialogTrigger>
      <AlertDialogContent>
        <AlertDialogTitle>Delete?</AlertDialogTitle>
      </AlertDialogContent>
    </AlertDialog>
  ),
  palette: (
    <WithButton>
      {(state) => (
        <CommandDialog {...state}>
          <CommandInput />
          <CommandList />
        </CommandDialog>
      )}
    </WithButton>
  ),
  sheet: (
    <WithButton>
      {(state) => (
        <Sheet {...state}>
          <SheetContent finalFocus={findOpener}>
            <SheetTitle>Details</SheetTitle>
          </SheetContent>
        </Sheet>
      )}
    </WithButton>
  ),
  drawer: (
    <Drawer>
      <DrawerTrigger>Open</DrawerTrigger>
      <DrawerContent finalFocus={findOpener}>
        <DrawerTitle>Details</DrawerTitle>
      </DrawerContent>
    </Drawer>
  ),
  popover: (
    <Popover>
      <PopoverTrigger>Open</PopoverTrigger>
      <PopoverContent finalFocus={findOpener}>Details</PopoverContent>
    </Popover>
  ),
  menu: (
    <DropdownMenu>
      <DropdownMenuTrigger>Open</DropdownMenuTrigger>
      <DropdownMenuContent finalFocus={findOpener}>
        <DropdownMenuItem>Rename</DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  ),
  "context menu": (
    <ContextMenu>
      <ContextMenuTrigger render={<button type="button" />}>Open</ContextMenuTrigger>
      <ContextMenuContent finalFocus={findOpener}>
        <ContextMenuItem>Rename</ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  ),
  select: (
    <Select defaultValue="name" items={{ name: "Name" }}>
      <SelectTrigger>
        <SelectValue />
      </SelectTrigger>
      <SelectContent finalFocus={findOpener}>
        <SelectItem value="name">Name</SelectItem>
      </SelectContent>
    </Select>
  ),
  "searchable select": (
    <SearchableSelect
      options={[{ value: "ana", label: "Ana" }]}
      emptyLabel="Nobody"
      selectedValue=""
      onSelectedValueChange={() => {}}
    />
  ),
};

/** As on a machine that is busy with what the overlay has set off. */
function closeSlowly(): void {
  const style = document.createElement("style");
  style.textContent = `
    @keyframes linger { from { opacity: 1; } }
    [data-closed] { animation: linger 300ms; }`;
  document.head.append(style);
  onTestFinished(() => style.remove());
}

const isOverlayShown = () =>
  [...document.querySelectorAll("[data-open], [data-closed]")].some((part) => part.checkVisibility());

async function openByKeyboard(name: string): Promise<void> {
  findOpener()?.focus();
  if (name === "context menu") await page.getByText("Open").click({ button: "right" });
  else await userEvent.keyboard("{Enter}");
  await expect.poll(() => document.activeElement?.closest("[data-open]")).toBeTruthy();
}

test.each(Object.keys(OVERLAYS))(
  "a %s that closes gives the focus back, but takes it from nobody",
  async (name) => {
    closeSlowly();
    await render(
      <>
        {OVERLAYS[name]}
        <input aria-label="Notes" className="fixed bottom-0 left-0" />
      </>,
    );
    await openByKeyboard(name);
    await userEvent.keyboard("{Escape}");
    await expect.poll(isOverlayShown).toBe(false);
    await expect.element(findOpener()).toHaveFocus();

    await openByKeyboard(name);
    await userEvent.keyboard("{Escape}");
    const notes = page.getByLabelText("Notes");
    // The test's own click would wait until nothing covers the field.
    await notes.click({ force: true });
    await userEvent.keyboard("Call ");
    await expect.poll(isOverlayShown).toBe(false);
    await userEvent.keyboard("Ben");
    await expect.element(notes).toHaveValue("Call Ben");
  },
);
