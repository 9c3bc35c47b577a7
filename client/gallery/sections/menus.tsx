/*
 * Shows dropdown and context menus with the kinds of entries they can hold: plain, disabled,
 * dangerous, checked, radio and nested. Menus only arranges the samples; each menu is its own
 * component, so a choice made in one redraws that one alone. ViewOptions and RegionMenu keep their
 * choices in local state, while the entries of CanvasActions carry no handlers. Shortcut hints are
 * taken from the shared KEYBOARD_SHORTCUTS table and not typed as text.
 */
import { useState } from "react";
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuSub,
  ContextMenuSubContent,
  ContextMenuTrigger,
} from "@/client/kit/menus/context-menu";
import {
  ContextMenuCheckboxItem,
  ContextMenuItem,
  ContextMenuLabel,
  ContextMenuSeparator,
  ContextMenuSubTrigger,
} from "@/client/kit/menus/context-menu-items";
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuTrigger,
} from "@/client/kit/menus/dropdown-menu";
import {
  DropdownMenuCheckboxItem,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuSubTrigger,
} from "@/client/kit/menus/dropdown-menu-items";

/**
 * The last dropdown has a trigger but no content, which is enough because a disabled trigger is
 * there only for its looks.
 */
function Menus() {
  return (
    <>
      <Specimen title="Dropdown menus">
        <CanvasActions />
        <ViewOptions />
        <DropdownMenu>
          <DropdownMenuTrigger disabled variant="outline">
            Disabled
          </DropdownMenuTrigger>
        </DropdownMenu>
      </Specimen>
      <Specimen title="Context menu">
        <RegionMenu />
      </Specimen>
    </>
  );
}

/**
 * The trigger is drawn through render as an icon button. It has no visible text, so aria-label is
 * what gives it a name for screen readers. The folder names serve as keys too and therefore have
 * to differ from one another. The submenu needs its own DropdownMenuSub around trigger and
 * content, so that it opens apart from the menu that holds it.
 */
function CanvasActions() {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger render={<Button size="iconSm" variant="ghost" aria-label="More actions" />}>
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        <DropdownMenuItem keyboardBinding={KEYBOARD_SHORTCUTS.newCanvas}>
          <Icon name="IconNotepad" />
          New canvas
        </DropdownMenuItem>
        <DropdownMenuItem>
          <Icon name="IconPencil" />
          Rename
        </DropdownMenuItem>
        <DropdownMenuItem disabled>
          <Icon name="IconLock" />
          Change access
        </DropdownMenuItem>
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>
            <Icon name="IconFolder2" />
            Move to
          </DropdownMenuSubTrigger>
          <DropdownMenuSubContent>
            {["Product", "Hiring", "Weekly notes"].map((folder) => (
              <DropdownMenuItem key={folder}>{folder}</DropdownMenuItem>
            ))}
          </DropdownMenuSubContent>
        </DropdownMenuSub>
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="danger">
          <Icon name="IconTrashCan" />
          Delete
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/**
 * Two independent choices in one menu. The radio group is controlled by order, which must equal
 * the value of one of its items for a mark to show: "recent" marks Last changed at the start, and
 * picking Name stores "name". The checkbox is controlled in the same way by showsArchived. Neither
 * choice reaches beyond this menu, and both are lost when it unmounts.
 */
function ViewOptions() {
  const [showsArchived, setShowsArchived] = useState(true);
  const [order, setOrder] = useState("recent");
  return (
    <DropdownMenu>
      <DropdownMenuTrigger variant="outline">
        View
        <Icon name="IconChevronBottom" size={12} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        <DropdownMenuLabel>Order</DropdownMenuLabel>
        <DropdownMenuRadioGroup value={order} onValueChange={setOrder}>
          <DropdownMenuRadioItem value="recent">Last changed</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="name">Name</DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
        <DropdownMenuSeparator />
        <DropdownMenuCheckboxItem
          checked={showsArchived}
          onCheckedChange={setShowsArchived}
          closeOnClick={false}
        >
          Show archived canvases
        </DropdownMenuCheckboxItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/**
 * The context menu opens from the dashed area, which is given a fixed size so that there is
 * something to right-click. Entries on the first level that have no check mark are marked inset,
 * while the checkbox entry is not; a new plain entry there should be inset as well to keep to that
 * pattern. The submenu has no checkbox entry, and its items go without.
 */
function RegionMenu() {
  // Starts as true so that the check mark is visible the first time the menu opens.
  const [isPinned, setIsPinned] = useState(true);
  return (
    <ContextMenu>
      <ContextMenuTrigger className="flex h-24 w-72 items-center justify-center rounded-lg border border-border-strong border-dashed text-muted-foreground text-sm">
        Right-click here
      </ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuLabel inset>Launch plan</ContextMenuLabel>
        <ContextMenuItem inset keyboardBinding={KEYBOARD_SHORTCUTS.newTab}>
          Open in new tab
        </ContextMenuItem>
        <ContextMenuCheckboxItem checked={isPinned} onCheckedChange={setIsPinned}>
          Pinned
        </ContextMenuCheckboxItem>
        <ContextMenuSub>
          <ContextMenuSubTrigger inset>Share</ContextMenuSubTrigger>
          <ContextMenuSubContent>
            <ContextMenuItem>Copy link</ContextMenuItem>
            <ContextMenuItem>Invite people</ContextMenuItem>
          </ContextMenuSubContent>
        </ContextMenuSub>
        <ContextMenuSeparator />
        <ContextMenuItem inset variant="danger">
          Delete
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  );
}

export default { title: "Menus", view: Menus };
