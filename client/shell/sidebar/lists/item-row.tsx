/*
 * Lays out one sidebar row: a link with icon, title and optional marker, a context menu around
 * that link, and a strip with a pin button and a dropdown menu laid over its end. The caller gives
 * the menu as a function, which is called once for the context menu and once for the dropdown, so
 * both come from the same source. Two class lists work as a pair: one pads the link, the other
 * reveals the strip, and both follow the state of the surrounding menu-sub-item group. The strip
 * stands beside the link in the markup, not inside it, so pressing a button doesn't follow the
 * link.
 */
import type { LinkProps } from "@tanstack/react-router";
import type { DragEvent, ReactNode } from "react";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { useFolding } from "@/client/kit/lists/use-folding";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { SidebarMenuSubButton, SidebarMenuSubItem } from "@/client/kit/sidebar/sidebar-sub-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { ItemMenuType } from "@/client/library/item-menu/item-menu-item";
import { PinToggleButton } from "@/client/library/pins/pin-toggle-button";
import type { PinnableItem } from "@/client/library/pins/use-pinned-item";

// Pointed at, reached by keyboard or with a menu open, a row makes room for its buttons and shows them.
const ROW_WITH_ACTIONS = [
  "group-hover/menu-sub-item:bg-accent group-hover/menu-sub-item:pe-14",
  "group-has-focus-visible/menu-sub-item:pe-14",
  "group-has-data-popup-open/menu-sub-item:bg-accent group-has-data-popup-open/menu-sub-item:pe-14",
].join(" ");
/**
 * The buttons stay mounted and are merely transparent. Without pointer-events-none an unseen
 * button would catch clicks meant for the end of the link below it. The popup test looks inside
 * the strip itself, while the one that pads the link looks through the whole group. Both buttons
 * have a tabIndex of -1, so Tab skips them.
 */
const ACTIONS = [
  "pointer-events-none absolute end-0.5 top-0.5 flex opacity-0",
  "group-hover/menu-sub-item:pointer-events-auto group-hover/menu-sub-item:opacity-100",
  "group-has-focus-visible/menu-sub-item:pointer-events-auto group-has-focus-visible/menu-sub-item:opacity-100",
  "has-data-popup-open:pointer-events-auto has-data-popup-open:opacity-100",
  // The section would cut off the last row's ring.
  "[&>button]:focus-visible:-outline-offset-2",
].join(" ");

/**
 * The itemId and itemType that the row hands to its pin button come from PinnableItem.
 */
export interface ItemRowProps extends PinnableItem {
  /**
   * Just where the link leads. The row adds the styling and analytics props after spreading it.
   */
  readonly link: Pick<LinkProps, "to" | "params" | "search">;
  readonly icon: ReactNode;
  /**
   * Shown for the icon alone, not for the whole row.
   */
  readonly iconTooltip: string;
  /** In words, for the row's buttons. */
  readonly name: string;
  /**
   * May be an element, such as truncated or scrolling text, which is why the plain name is asked
   * for separately.
   */
  readonly title: ReactNode;
  readonly isActive: boolean;
  /** What goes on with the item; it makes way for the row's buttons. */
  readonly marker?: ReactNode;
  /**
   * Runs for both menus, so what it returns has to suit the type it is given.
   */
  readonly menu: (type: ItemMenuType) => ReactNode;
  /** For items that can be dropped on folders. */
  readonly onDragStart?: ((event: DragEvent) => void) | undefined;
  /**
   * The link and the menu button have ids of their own, while the category is shared by both and
   * by the pin button.
   */
  readonly linkAnalyticsId: string;
  readonly menuAnalyticsId: string;
  readonly analyticsCategory: string;
}

/** A link to something the user works on, with its menu and its pin. */
export function ItemRow({
  itemId,
  itemType,
  link,
  icon,
  iconTooltip,
  name,
  title,
  isActive,
  marker,
  menu,
  onDragStart,
  linkAnalyticsId,
  menuAnalyticsId,
  analyticsCategory,
}: ItemRowProps) {
  // The ref goes on the outermost element, so link and buttons are covered together.
  const row = useFolding<HTMLLIElement>();
  // A drag that begins in the link bubbles up to the list item, where the handler listens.
  return (
    <SidebarMenuSubItem ref={row} onDragStart={onDragStart}>
      <ContextMenu>
        <ContextMenuTrigger
          render={
            <SidebarMenuSubButton
              isActive={isActive}
              className={ROW_WITH_ACTIONS}
              render={
                <AppLink
                  {...link}
                  unstyled
                  analyticsId={linkAnalyticsId}
                  analyticsCategory={analyticsCategory}
                />
              }
            />
          }
        >
          <Tooltip side="top" content={iconTooltip}>
            <span className="flex shrink-0 text-icon-stroke">{icon}</span>
          </Tooltip>
          {title}
          {marker && (
            <span className="ms-auto flex shrink-0 items-center group-hover/menu-sub-item:hidden group-has-focus-visible/menu-sub-item:hidden">
              {marker}
            </span>
          )}
        </ContextMenuTrigger>
        <ContextMenuContent>{menu("contextMenu")}</ContextMenuContent>
      </ContextMenu>
      <div data-sidebar="menu-sub-action" className={ACTIONS}>
        <PinToggleButton
          itemId={itemId}
          itemType={itemType}
          tabIndex={-1}
          aria-description={name}
          analyticsCategory={analyticsCategory}
        />
        <DropdownMenu>
          <DropdownMenuTrigger
            analyticsId={menuAnalyticsId}
            analyticsCategory={analyticsCategory}
            render={
              <Button
                variant="ghost"
                size="iconXs"
                tabIndex={-1}
                className="text-icon-stroke"
                aria-label="More actions"
                aria-description={name}
              />
            }
          >
            <Icon name="IconDotGrid1x3Horizontal" />
          </DropdownMenuTrigger>
          <DropdownMenuContent align="start">{menu("dropdown")}</DropdownMenuContent>
        </DropdownMenu>
      </div>
    </SidebarMenuSubItem>
  );
}
