/*
 * Offers a canvas's link, and on request its export entries, in the form that the place calls for.
 * The top bar gets a separate set of buttons; the two menu types share one group with a submenu.
 */
import type { Canvas } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenuGroup } from "@/client/kit/menus/context-menu-items";
import { DropdownMenuGroup } from "@/client/kit/menus/dropdown-menu-items";
import { ItemMenuItem, type ItemMenuType } from "@/client/library/item-menu/item-menu-item";
import { ItemMenuSub } from "@/client/library/item-menu/item-menu-sub";
import { CanvasExportMenuItems } from "./canvas-export-menu-items";
import { copyCanvasLink } from "./copy-canvas";
import { ShareButtons } from "./share-buttons";

interface CanvasShareMenuItemsProps {
  readonly canvas: Canvas;
  /** "topbar" draws buttons in place of a menu's rows. */
  readonly type: ItemMenuType | "topbar";
  /**
   * Adds the Export submenu to a menu. It has no effect for "topbar", which returns before this is
   * read.
   */
  readonly showExport: boolean;
  readonly className?: string;
}

/** Buttons or menu entries that pass a canvas on: its link and, where nothing else offers that, its text. */
export function CanvasShareMenuItems({ canvas, type, showExport, className }: CanvasShareMenuItemsProps) {
  // This return also narrows type to the menu types, which the entries below require.
  if (type === "topbar") return <ShareButtons canvas={canvas} className={className} />;
  // The group has to come from the same menu family as the entries in it, so both follow type.
  const Group = type === "dropdown" ? DropdownMenuGroup : ContextMenuGroup;
  return (
    <Group className={className}>
      <ItemMenuItem
        type={type}
        analyticsId="share-canvas-copy-link"
        analyticsCategory={type === "dropdown" ? "share-canvas-dropdown" : "share-canvas-context-menu"}
        onClick={() => void copyCanvasLink(canvas)}
      >
        <Icon name="IconChainLink4" />
        Copy link
      </ItemMenuItem>
      {showExport && (
        <ItemMenuSub type={type} icon="IconSquareArrowTopRight" label="Export">
          <CanvasExportMenuItems canvas={canvas} type={type} />
        </ItemMenuSub>
      )}
    </Group>
  );
}
