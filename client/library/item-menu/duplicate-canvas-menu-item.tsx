/*
 * Offers the menu entry that duplicates a canvas. Both the text and the action come from
 * `useDuplicateCanvas`, so the row draws whatever label the hook returns at that moment, and the
 * click starts the copy without waiting for its result.
 */
import type { Canvas } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";
import { useDuplicateCanvas } from "./use-duplicate-canvas";

interface DuplicateCanvasMenuItemProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
}

export function DuplicateCanvasMenuItem({ canvas, type }: DuplicateCanvasMenuItemProps) {
  const { label, duplicate } = useDuplicateCanvas(canvas);
  return (
    <ItemMenuItem
      type={type}
      analyticsId="duplicate-canvas"
      analyticsCategory={type === "dropdown" ? "canvas-item-dropdown" : "canvas-item-context-menu"}
      onClick={() => void duplicate()}
    >
      <Icon name="IconSquareBehindSquare2" />
      {label}
    </ItemMenuItem>
  );
}
