/*
 * Puts every overlay in one table through the same scenario: open it by keyboard, close it with
 * Escape, and see where the focus is while it fades and after it has gone. A second round clicks
 * into a field elsewhere during the fade and checks that the focus stays there. An added style
 * stretches the closing animation, which gives the test time to type before the overlay leaves.
 * The small components at the top build the harder cases: overlays without a trigger, buttons
 * replaced while their overlay is open, and overlays opened from a menu item.
 */
import { type ReactNode, useState } from "react";
import { expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { CommandInput, CommandList } from "@/client/kit/commands/command";
import { CommandDialog } from "@/client/kit/commands/command-dialog";
import { Input } from "@/client/kit/forms/input";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuTrigger,
} from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSubTrigger } from "@/client/kit/menus/dropdown-menu-items";
import { Drawer, DrawerContent, DrawerTitle, DrawerTrigger } from "@/client/kit/panels/drawer";
import { AlertDialog, AlertDialogContent, AlertDialogTitle, AlertDialogTrigger } from "./alert-dialog";
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from "./dialog";
import { Popover, PopoverContent, PopoverTrigger } from "./popover";
import { SearchableSelect } from "./searchable-select";
import { Sheet, SheetContent, SheetTitle } from "./sheet";

/**
 * Takes the first button in the document, so each table entry has to draw its opener before any
 * other button. It looks anew on each call, because some entries replace their button. Several
 * entries also pass it as `finalFocus`, which covers the path where the caller names the target.
 */
const findOpener = () => document.querySelector<HTMLElement>("button");

interface OpenState {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** What shortcuts and buttons elsewhere open, too, has no trigger of its own. */
function WithButton({ children }: { readonly children: (state: OpenState) => ReactNode }) {
  // The state lives outside the overlay, which is only told that it is open and gets no trigger
  // element to return the focus to.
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

/** Its button is another one as soon as it is open. */
function Redrawn({
  children,
}: {
  readonly children: (onOpenChange: () => void, version: number) => ReactNode;
}) {
  // The entries use the version as a `key` around their trigger. Opening turns 0 into 1 and
  // closing turns 1 into 2, and with each new key React mounts another button, so an element
  // remembered from before is no longer in the document.
  const [version, setVersion] = useState(0);
  return children(() => setVersion(version + 1), version);
}

/**
 * The alert stands beside the menu and opens through state alone. The item that was pressed goes
 * away with its menu, so the focus has to find its way back to the button that carries the context
 * menu.
 */
function AlertFromContextMenu() {
  const [isAsked, setIsAsked] = useState(false);
  return (
    <>
      <ContextMenu>
        <ContextMenuTrigger render={<button type="button" />}>Open</ContextMenuTrigger>
        <ContextMenuContent>
          <ContextMenuItem onClick={() => setIsAsked(true)}>Delete</ContextMenuItem>
        </ContextMenuContent>
      </ContextMenu>
      <AlertDialog open={isAsked} onOpenChange={setIsAsked}>
        <AlertDialogContent>
          <AlertDialogTitle>Delete?</AlertDialogTitle>
        </AlertDialogContent>
      </AlertDialog>
    </>
  );
}

/**
 * With `keepMounted` the pressed item is still in the document after its menu has closed. Being
 * attached is therefore no proof that an element can take the focus, which has to go to the menu's
 * button.
 */
function SheetFromMenu() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger>Open</DropdownMenuTrigger>
        <DropdownMenuContent keepMounted>
          <DropdownMenuItem onClick={() => setIsOpen(true)}>History</DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <Sheet open={isOpen} onOpenChange={setIsOpen}>
        <SheetContent>
          <SheetTitle>History</SheetTitle>
        </SheetContent>
      </Sheet>
    </>
  );
}

/**
 * The names do more than title the tests: `KEYS` is looked up by them, and a name ending in
 * "context menu" is opened by a right click. An entry without keys of its own must open with a
 * single Enter on its button.
 */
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
  "dialog whose button is drawn anew": (
    <Redrawn>
      {(onOpenChange, version) => (
        <Dialog onOpenChange={onOpenChange}>
          <p key={version}>
            <DialogTrigger>Open</DialogTrigger>
          </p>
          <DialogContent>
            <DialogTitle>Rename</DialogTitle>
          </DialogContent>
        </Dialog>
      )}
    </Redrawn>
  ),
  "popover whose button is drawn anew": (
    <Redrawn>
      {(onOpenChange, version) => (
        <Popover onOpenChange={onOpenChange}>
          <p key={version}>
            <PopoverTrigger>Open</PopoverTrigger>
          </p>
          <PopoverContent>
            <input aria-label="Name" />
          </PopoverContent>
        </Popover>
      )}
    </Redrawn>
  ),
  "menu whose button is drawn anew": (
    <Redrawn>
      {(onOpenChange, version) => (
        <DropdownMenu onOpenChange={onOpenChange}>
          <p key={version}>
            <DropdownMenuTrigger>Open</DropdownMenuTrigger>
          </p>
          <DropdownMenuContent>
            <DropdownMenuItem>Rename</DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      )}
    </Redrawn>
  ),
  "dialog from a submenu": (
    <Dialog>
      <DropdownMenu>
        <DropdownMenuTrigger>Open</DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuSub>
            <DropdownMenuSubTrigger>More</DropdownMenuSubTrigger>
            <DropdownMenuSubContent>
              <DialogTrigger render={<DropdownMenuItem />}>Rename</DialogTrigger>
            </DropdownMenuSubContent>
          </DropdownMenuSub>
        </DropdownMenuContent>
      </DropdownMenu>
      <DialogContent>
        <DialogTitle>Rename</DialogTitle>
      </DialogContent>
    </Dialog>
  ),
  "alert from a context menu": <AlertFromContextMenu />,
  "sheet from a menu that stays in the page": <SheetFromMenu />,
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
  "drawer whose field has the focus at once": (
    <Drawer>
      <DrawerTrigger>Open</DrawerTrigger>
      <DrawerContent>
        <DrawerTitle>Details</DrawerTitle>
        <Input autoFocus aria-label="Name" />
      </DrawerContent>
    </Drawer>
  ),
  "popover whose field has the focus at once": (
    <Popover>
      <PopoverTrigger>Open</PopoverTrigger>
      <PopoverContent>
        <Input autoFocus aria-label="Name" />
      </PopoverContent>
    </Popover>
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
  // The animation changes next to nothing to the eye, but it keeps a closing part on screen for
  // about 300 milliseconds, since the overlay is removed only after its animations end.
  const style = document.createElement("style");
  style.textContent = `
    @keyframes linger { from { opacity: 1; } }
    [data-closed] { animation: linger 300ms; }`;
  document.head.append(style);
  // Without this the slow closing would carry over into the tests that follow.
  onTestFinished(() => style.remove());
}

/**
 * Counts parts that are open as well as those still fading. The visibility check leaves out a menu
 * that stays in the page after closing, which would otherwise count as shown forever.
 */
const isOverlayShown = () =>
  [...document.querySelectorAll("[data-open], [data-closed]")].some((part) => part.checkVisibility());

/** The keys that lead there, where one isn't enough. */
const KEYS: Record<string, readonly string[]> = {
  "dialog from a submenu": ["{Enter}", "{ArrowRight}", "{Enter}"],
  "alert from a context menu": ["{ArrowDown}", "{Enter}"],
  "sheet from a menu that stays in the page": ["{Enter}", "{Enter}"],
};

/**
 * Presses one key at a time and waits after each until the focus has arrived, since the next key
 * goes to whatever has the focus by then.
 */
async function openByKeyboard(name: string): Promise<void> {
  findOpener()?.focus();
  // Holds for "context menu" and for "alert from a context menu". After the right click the menu
  // itself has the focus, not yet one of its items.
  if (name.endsWith("context menu")) {
    await page.getByText("Open").click({ button: "right" });
    await expect.element(page.getByRole("menu")).toHaveFocus();
  }
  // The plain context menu is already open here and needs no key. A dialog from a submenu takes
  // three: Enter opens the menu, the right arrow the submenu, and Enter the dialog.
  for (const key of KEYS[name] ?? (name === "context menu" ? [] : ["{Enter}"])) {
    // Asking only for focus inside an overlay would pass too early on the second key, when the
    // item pressed last still has it.
    const before = document.activeElement;
    await userEvent.keyboard(key);
    await expect.poll(() => document.activeElement !== before && isInsideOverlay()).toBe(true);
  }
}

/** Keys reach a menu's items once one of them has the focus. */
function isInsideOverlay(): boolean {
  const { activeElement } = document;
  if (activeElement?.closest("[role=menu]")) return activeElement.matches("[role=menuitem]");
  // A closing overlay carries `data-closed` instead, so focus left behind in it doesn't count. The
  // loose comparison covers both null and the undefined that a missing active element gives.
  return activeElement?.closest("[data-open]") != null;
}

test.each(Object.keys(OVERLAYS))(
  "a %s that closes gives the focus back, but takes it from nobody",
  async (name) => {
    // Has to come before the overlay closes for the first time, or there would be no fade to type
    // into.
    closeSlowly();
    await render(
      <>
        {OVERLAYS[name]}
        <input aria-label="Notes" className="fixed bottom-0 left-0" />
      </>,
    );
    await openByKeyboard(name);
    const typed = vi.fn();
    await userEvent.keyboard("{Escape}");
    // Listens only after Escape, so that key isn't recorded, and on the button that stands there
    // now, which may have replaced the one that was pressed.
    findOpener()?.addEventListener("keydown", ({ key }) => typed(key));
    await userEvent.keyboard("n");
    // Proves that the key was typed during the fade; with the overlay already gone, the next check
    // would say nothing about how early the focus returned.
    expect(isOverlayShown()).toBe(true);
    expect(typed).toHaveBeenCalledExactlyOnceWith("n");
    await expect.poll(isOverlayShown).toBe(false);
    // The end of the fade must not move the focus away again.
    expect(document.activeElement).toBe(findOpener());

    // The second round starts from the same button, which shows as well that the overlay opens
    // again after a full close.
    await openByKeyboard(name);
    await userEvent.keyboard("{Escape}");
    const notes = page.getByLabelText("Notes");
    // The test's own click would wait until nothing covers the field.
    await notes.click({ force: true });
    await userEvent.keyboard("Call ");
    // "Call " is typed around the fade and "Ben" after it. If the overlay took the focus back on
    // leaving, the second part would go to the button and the field would hold only "Call ".
    await expect.poll(isOverlayShown).toBe(false);
    await userEvent.keyboard("Ben");
    await expect.element(notes).toHaveValue("Call Ben");
  },
);
