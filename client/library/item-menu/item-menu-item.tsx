import type { ReactElement, ReactNode } from "react";
import { ContextMenuItem, ContextMenuSeparator } from "@/client/kit/menus/context-menu-items";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import type { MenuItemVariant } from "@/client/kit/menus/menu-styles";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";

/** An item's menu opens from its "More actions" button and by a secondary click on the item. */
export type ItemMenuType = "dropdown" | "contextMenu";

interface ItemMenuItemProps extends AnalyticsProps {
  readonly type: ItemMenuType;
  readonly variant?: MenuItemVariant;
  readonly disabled?: boolean;
  readonly className?: string;
  readonly "aria-description"?: string | undefined;
  readonly onClick: () => void;
  readonly children: ReactNode;
}

/** An entry that both menus of an item offer. */
export function ItemMenuItem({ type, ...props }: ItemMenuItemProps) {
  return type === "dropdown" ? <DropdownMenuItem {...props} /> : <ContextMenuItem {...props} />;
}

interface ItemMenuLinkProps extends AnalyticsProps {
  readonly type: ItemMenuType;
  /** The link itself, with the entry's icon and text. */
  readonly children: ReactElement;
}

/** An entry that leads to a page. */
export function ItemMenuLink({ type, children, ...analytics }: ItemMenuLinkProps) {
  const Item = type === "dropdown" ? DropdownMenuItem : ContextMenuItem;
  return <Item {...analytics} render={children} />;
}

export function ItemMenuSeparator({ type }: { readonly type: ItemMenuType }) {
  return type === "dropdown" ? <DropdownMenuSeparator /> : <ContextMenuSeparator />;
}
