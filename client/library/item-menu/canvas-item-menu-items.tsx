import type { Canvas } from "@/api/types";
import { ShareMenuItem } from "@/client/canvas/sharing/menu/share-menu-item";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { Icon } from "@/client/kit/icons/icon";
import { PinMenuItem } from "@/client/library/pins/pin-menu-item";
import { CanvasInfoBlock } from "./canvas-info-block";
import { ItemMenuItem, ItemMenuSeparator, type ItemMenuType } from "./item-menu-item";
import { useCanvasActions } from "./use-canvas-actions";

interface CanvasItemMenuItemsProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
  readonly pinActionFirst?: boolean;
  /** For menus that have these entries in a place of their own. */
  readonly hideCopyLink?: boolean;
  readonly hideShare?: boolean;
}

/** What can be done with a canvas wherever it is listed. */
export function CanvasItemMenuItems({
  canvas,
  type,
  pinActionFirst = false,
  hideCopyLink = false,
  hideShare = false,
}: CanvasItemMenuItemsProps) {
  const { copyLink, askForTitle, askToDelete } = useCanvasActions(canvas);
  const analyticsCategory = type === "dropdown" ? "canvas-item-dropdown" : "canvas-item-context-menu";
  // Whom only a link lets in learns nothing of the others.
  const canShare = canvas.type !== "shared" && canvas.canvas_type !== "agent_template";
  const pin = (
    <PinMenuItem type={type} analyticsCategory={analyticsCategory} itemType="canvas" itemId={canvas.id} />
  );
  return (
    <>
      {pinActionFirst && pin}
      {!pinActionFirst && pin}
      {!hideShare && canShare && <ShareMenuItem canvas={canvas} type={type} />}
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
      {canEditCanvas(canvas) && (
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
      {canvas.current_permission_level === "owner" && (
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
      {canvas.type !== "shared" && (
        <>
          <ItemMenuSeparator type={type} />
          <CanvasInfoBlock canvas={canvas} blueprintId={canvas.prompt_blueprint?.id} type={type} />
        </>
      )}
    </>
  );
}
