/*
 * Adds a menu entry that opens a rename dialog for a canvas. The click puts a RenameForm into the
 * global dialog; the form calls the function from useRenameCanvas to save, and closeDialog once it
 * is finished or cancelled.
 */
import type { Canvas } from "@/api/types";
import { canvasTypeNoun } from "@/client/core/canvas/canvas-type";
import { Icon } from "@/client/kit/icons/icon";
import { useGlobalDialog } from "@/client/kit/overlays/global-dialog";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";
import { RenameForm } from "./rename-form";
import { useRenameCanvas } from "./use-rename-canvas";

interface RenameCanvasMenuItemProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
}

export function RenameCanvasMenuItem({ canvas, type }: RenameCanvasMenuItemProps) {
  const { showDialog, closeDialog } = useGlobalDialog();
  const rename = useRenameCanvas(canvas);
  const noun = canvasTypeNoun(canvas);
  // An untitled canvas starts with an empty field, while the description calls it “Untitled
  // canvas”. That fallback never reaches the field, so it cannot be saved as a real title by
  // accident.
  const askForTitle = () =>
    showDialog(
      <RenameForm
        name={canvas.title ?? ""}
        placeholder={`Enter ${noun} name...`}
        analyticsIds={{
          input: "rename-canvas-input",
          cancel: "cancel-rename-canvas",
          save: "save-rename-canvas",
        }}
        analyticsCategory="rename-canvas-dialog"
        onRename={rename}
        onClose={closeDialog}
      />,
      {
        title: `Rename ${noun}`,
        description: `Enter a new name for “${canvas.title || "Untitled canvas"}”.`,
      },
    );
  return (
    <ItemMenuItem
      type={type}
      analyticsId="rename-canvas"
      analyticsCategory={type === "dropdown" ? "canvas-item-dropdown" : "canvas-item-context-menu"}
      onClick={askForTitle}
    >
      <Icon name="IconPencil" />
      Rename...
    </ItemMenuItem>
  );
}
