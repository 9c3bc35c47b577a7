import type { Canvas } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { PinMenuItem } from "@/client/library/pins/pin-menu-item";
import { ItemMenuItem, ItemMenuSeparator, type ItemMenuType } from "./item-menu-item";
import { useCanvasActions } from "./use-canvas-actions";

interface CanvasItemMenuItemsProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
  readonly pinActionFirst?: boolean;
  /** For menus that have this entry in a place of its own. */
  readonly hideCopyLink?: boolean;
}

/** What can be done with a canvas wherever it is listed. */
export function CanvasItemMenuItems({
  canvas,
  type,
  pinActionFirst = false,
  hideCopyLink = false,
}: CanvasItemMenuItemsProps) {
  const { copyLink, askForTitle, askToDelete } = useCanvasActions(canvas);
  const analyticsCategory = type === "dropdown" ? "canvas-item-dropdown" : "canvas-item-context-menu";
  const level = canvas.current_permission_level;
  const pin = (
    <PinMenuItem type={type} analyticsCategory={analyticsCategory} itemType="canvas" itemId={canvas.id} />
  );
  return (
    <>
      {pinActionFirst && pin}
      {!hideCopyLink && (
        <ItemMenuItem
          type={type}
          analyticsId="copy-memo-link"
          analyticsCategory={analyticsCategory}
          onClick={copyLink}
        >
          <Icon name="IconChainLink4" />
          Copy link
        </ItemMenuItem>
      )}
      {!pinActionFirst && pin}
      {level !== "viewer" && (
        <ItemMenuItem
          type={type}
          analyticsId="rename-canvas"
          analyticsCategory={analyticsCategory}
          onClick={askForTitle}
        >
          <Icon name="IconPencil" />
          Rename...
        </ItemMenuItem>
      )}
      {level === "owner" && (
        <>
          <ItemMenuSeparator type={type} />
          <ItemMenuItem
            type={type}
            variant="danger"
            analyticsId="delete-canvas"
            analyticsCategory={analyticsCategory}
            onClick={askToDelete}
          >
            <Icon name="IconTrashCan" />
            Delete
          </ItemMenuItem>
        </>
      )}
    </>
  );
}
