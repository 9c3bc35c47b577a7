/*
 * Provides two delete entries, one for automations and one for other canvases, over a shared red
 * row. Each gets its asking function from `useDeleteCanvas` and passes it the question to show.
 * They differ in the list page, the wording and the analytics names.
 */
import type { Canvas } from "@/api/types";
import { canvasTypeNoun } from "@/client/core/canvas/canvas-type";
import { entityLabels } from "@/client/core/format/nouns";
import { Icon } from "@/client/kit/icons/icon";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";
import { useDeleteCanvas } from "./use-delete-canvas";

interface DeleteMenuItemProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
  readonly onDelete?: (() => void) | undefined;
}

/**
 * An empty or missing title falls back to the noun for the canvas type, so "Plan" gives "Delete
 * Plan?". When the deleted canvas is the page in view, the user ends up on `listPage`.
 */
export function DeleteCanvasMenuItem({ canvas, type, onDelete }: DeleteMenuItemProps) {
  const askToDelete = useDeleteCanvas(canvas, { listPage: "/library", onDelete });
  return (
    <DeleteMenuItem
      type={type}
      analyticsId="delete-canvas"
      analyticsCategory={type === "dropdown" ? "canvas-item-dropdown" : "canvas-item-context-menu"}
      onClick={() => void askToDelete(`Delete ${canvas.title || canvasTypeNoun(canvas)}?`)}
    />
  );
}

/**
 * Puts the title in quotation marks, as in: Delete "Digest"? Without a title the general label for
 * automations stands there unquoted.
 */
export function DeleteAutomationMenuItem({ canvas, type, onDelete }: DeleteMenuItemProps) {
  const askToDelete = useDeleteCanvas(canvas, { listPage: "/agents", onDelete });
  const name = canvas.title ? `"${canvas.title}"` : entityLabels.automation;
  return (
    <DeleteMenuItem
      type={type}
      analyticsId="delete-agent"
      analyticsCategory={type === "dropdown" ? "agent-item-dropdown" : "agent-item-context-menu"}
      onClick={() => void askToDelete(`Delete ${name}?`)}
    />
  );
}

interface EntryProps {
  readonly type: ItemMenuType;
  readonly analyticsId: string;
  readonly analyticsCategory: string;
  readonly onClick: () => void;
}

function DeleteMenuItem(props: EntryProps) {
  return (
    <ItemMenuItem {...props} variant="danger">
      <Icon name="IconTrashCan" />
      Delete
    </ItemMenuItem>
  );
}
