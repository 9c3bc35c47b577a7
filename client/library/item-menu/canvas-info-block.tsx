/*
 * Renders the closing rows of a canvas menu: its folder, creator, dates and the credits used this
 * month. The credits text comes from a hook that asks for usage by blueprint when a blueprint id
 * is given and by canvas otherwise, and that waits until the surrounding menu is open. `type`
 * decides whether the dropdown's or the context menu's open state counts.
 */
import { DateTime } from "luxon";
import type { Canvas } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { userDisplayName } from "@/client/core/format/people";
import { countOf } from "@/client/core/format/words";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { useContextMenuOpen } from "@/client/kit/menus/context-menu";
import { useDropdownMenuOpen } from "@/client/kit/menus/dropdown-menu";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";

interface CanvasInfoBlockProps {
  readonly canvas: Canvas;
  /** Of an automation's definition: its runs use credits, not its canvas. */
  readonly blueprintId?: string | undefined;
  /** Makes the credits lead to what used them. */
  readonly onOpenChatUsage?: (() => void) | undefined;
  readonly type: ItemMenuType;
}

/** Where a canvas comes from and what it costs, at the foot of its menu. */
export function CanvasInfoBlock({ canvas, blueprintId, onOpenChatUsage, type }: CanvasInfoBlockProps) {
  const uses24HourClock = useUses24HourClock();
  const credits = useCreditsText(canvas.id, blueprintId, type);
  const { folder, creator, created_at, updated_at } = canvas;
  // `fromISO` without a zone option converts the instant to the viewer's local zone, so the day
  // shown can differ from the UTC day in the string.
  const dateLabel = (time: string) => formatDateTimeLabel(DateTime.fromISO(time), uses24HourClock);
  return (
    <div className="flex max-w-56 flex-col gap-0.5 px-2 py-1.5 text-muted-foreground text-xs">
      {folder && <span className="truncate">In {folder.name}</span>}
      {creator && <span className="truncate">Created by {userDisplayName(creator)}</span>}
      {created_at && <span>{dateLabel(created_at)}</span>}
      {updated_at && <span>Edited {dateLabel(updated_at)}</span>}
      {onOpenChatUsage ? (
        <ItemMenuItem
          type={type}
          analyticsId="view-credits"
          analyticsCategory="canvas-actions"
          className="-mx-2 -mb-1 text-xs"
          onClick={onOpenChatUsage}
        >
          {credits}
        </ItemMenuItem>
      ) : (
        <span>{credits}</span>
      )}
    </div>
  );
}

/** Asked for only once somebody looks: a list has a menu for every row. */
function useCreditsText(canvasId: string, blueprintId: string | undefined, type: ItemMenuType): string {
  // Hooks must run in the same order on each render, so both menus are asked and `type` then picks
  // the answer that applies.
  const isDropdownOpen = useDropdownMenuOpen();
  const isContextMenuOpen = useContextMenuOpen();
  const isOpen = type === "dropdown" ? isDropdownOpen : isContextMenuOpen;
  const ofCanvas = useApiQuery(
    "get",
    "/usage/by-canvas/{canvas_id}",
    { params: { path: { canvas_id: canvasId } } },
    { enabled: isOpen && !blueprintId },
  );
  // Declared even when there is no blueprint, again because of hook order. `enabled` then holds
  // the request back, and the fallback id merely gives the path a string.
  const ofBlueprint = useApiQuery(
    "get",
    "/usage/by-blueprint/{blueprint_id}",
    { params: { path: { blueprint_id: blueprintId ?? "" } } },
    { enabled: isOpen && blueprintId !== undefined },
  );
  const { data, isError } = blueprintId ? ofBlueprint : ofCanvas;
  // The total is converted and rounded: "12.40" becomes 12.4, then 12, and reads "12 credits this
  // month". Data is checked before the error, so a figure already held stays visible even if
  // `isError` is set.
  if (data) return `${countOf(Math.round(Number(data.data.total_credits)), "credit")} this month`;
  return isError ? "Usage unavailable" : "Loading credits…";
}
