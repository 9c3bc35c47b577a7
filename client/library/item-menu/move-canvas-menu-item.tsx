/*
 * Offers the menu entry that opens the folder dialog for moving a canvas. It sends no request
 * itself: the click hands the whole canvas to the dialog, which takes over from there.
 */
import type { Canvas } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { useFolderDialog } from "@/client/library/folders/dialogs/folder-dialog-host";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";

interface MoveCanvasMenuItemProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
}

export function MoveCanvasMenuItem({ canvas, type }: MoveCanvasMenuItemProps) {
  const showDialog = useFolderDialog();
  return (
    <ItemMenuItem
      type={type}
      analyticsId="move-canvas"
      analyticsCategory={type === "dropdown" ? "canvas-item-dropdown" : "canvas-item-context-menu"}
      onClick={() => showDialog({ kind: "moveCanvas", canvas })}
    >
      <Icon name="IconArrowCornerDownRight" />
      Move to...
    </ItemMenuItem>
  );
}
