/*
 * Draws a menu row with an icon and a label that opens a submenu, using either the context menu's
 * or the dropdown's parts. The caller passes the same rows in both cases and names the menu by
 * `type`.
 */
import type { ReactNode } from "react";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { ContextMenuSub, ContextMenuSubContent } from "@/client/kit/menus/context-menu";
import { ContextMenuSubTrigger } from "@/client/kit/menus/context-menu-items";
import { DropdownMenuSub, DropdownMenuSubContent } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuSubTrigger } from "@/client/kit/menus/dropdown-menu-items";
import type { ItemMenuType } from "./item-menu-item";

interface ItemMenuSubProps {
  readonly type: ItemMenuType;
  readonly icon: IconName;
  readonly label: string;
  readonly children: ReactNode;
}

/** A row that opens further rows, in both menus of an item. */
export function ItemMenuSub({ type, icon, label, children }: ItemMenuSubProps) {
  // Shared by both branches, so the row looks the same in either menu.
  const face = (
    <>
      <Icon name={icon} />
      {label}
    </>
  );
  // Wrapper, trigger and content are chosen together, so parts of the two menu families are not
  // mixed within one submenu.
  if (type === "contextMenu") {
    return (
      <ContextMenuSub>
        <ContextMenuSubTrigger>{face}</ContextMenuSubTrigger>
        <ContextMenuSubContent>{children}</ContextMenuSubContent>
      </ContextMenuSub>
    );
  }
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>{face}</DropdownMenuSubTrigger>
      <DropdownMenuSubContent>{children}</DropdownMenuSubContent>
    </DropdownMenuSub>
  );
}
