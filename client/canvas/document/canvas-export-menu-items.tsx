/*
 * Renders three menu entries for a canvas: copy its text, mail it, print it. The same entries
 * serve a dropdown and a context menu, so the type picks the matching component and analytics
 * category.
 */
import type { Canvas } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { ItemMenuItem, type ItemMenuType } from "@/client/library/item-menu/item-menu-item";
import { useCanvasMailLink } from "./canvas-mail";
import { copyCanvasMarkdown } from "./copy-canvas";
import { printCanvas } from "./print-canvas";

interface CanvasExportMenuItemsProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
}

/** The ways in which a canvas's text leaves the workspace. */
export function CanvasExportMenuItems({ canvas, type }: CanvasExportMenuItemsProps) {
  const category = type === "dropdown" ? "share-canvas-dropdown" : "share-canvas-context-menu";
  // The address is worked out while rendering, so the entry can be a real link that needs no
  // handler of its own.
  const mailLink = useCanvasMailLink(canvas);
  const MailItem = type === "dropdown" ? DropdownMenuItem : ContextMenuItem;
  // The copy's promise can be dropped with void because it shows its own toasts and resolves to
  // false on failure. Printing uses || so that an empty title, too, becomes "Untitled".
  return (
    <>
      <ItemMenuItem
        type={type}
        analyticsId="share-canvas-copy-text"
        analyticsCategory={category}
        onClick={() => void copyCanvasMarkdown(canvas)}
      >
        <Icon name="IconClipboard" />
        Copy text as markdown
      </ItemMenuItem>
      <MailItem
        analyticsId="share-canvas-draft-email"
        analyticsCategory={category}
        render={
          <a href={mailLink}>
            <Icon name="IconEmail2" />
            Send as email
          </a>
        }
      />
      <ItemMenuItem
        type={type}
        analyticsId="print-canvas"
        analyticsCategory="canvas-topbar-menu"
        onClick={() => printCanvas(canvas.id, canvas.title || "Untitled")}
      >
        <Icon name="IconPrinter" />
        Print
      </ItemMenuItem>
    </>
  );
}
