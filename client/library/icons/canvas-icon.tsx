import type { ReactNode } from "react";
import type { Canvas, CanvasType } from "@/api/types";
import type { IconName } from "@/client/kit/icons/registry";
import { ItemIcon } from "./item-icon";

const SIZES = { sm: "size-4", md: "size-5", lg: "size-7 text-xl" };

const ICONS_BY_TYPE: Partial<Record<CanvasType, IconName>> = {
  skill: "IconBuildingBlocks",
  wiki: "IconBooks",
  workflow_run: "IconPlay",
  korvel_coding_agent_run: "IconPlay",
  agent: "IconPlayCircle",
};

export interface CanvasIcon {
  readonly icon: ReactNode;
  /** The place or the event that the canvas comes from. */
  readonly subtitle?: string | null | undefined;
  readonly url?: string | null | undefined;
}

/** What stands for a canvas: the icon it was given, or else one for its kind or its origin. */
export function getCanvasIcon(canvas: Canvas, size: keyof typeof SIZES = "md", filled = false): CanvasIcon {
  const draw = (fallback: IconName) => (
    <ItemIcon
      icon={canvas.icon}
      iconUrl={canvas.icon_url}
      fallback={fallback}
      filled={filled}
      className={SIZES[size]}
    />
  );
  const typeIcon = ICONS_BY_TYPE[canvas.canvas_type ?? "default"];
  if (canvas.icon_url || canvas.icon || typeIcon) return { icon: draw(typeIcon ?? "IconNotepad") };
  const origin = canvas.external_origins?.[0];
  if (origin?.type) {
    return { icon: draw("IconGlobus"), subtitle: origin.origin_label, url: origin.origin_url };
  }
  if (canvas.calendar_event) return { icon: draw("IconCalendar2"), subtitle: canvas.calendar_event.title };
  return { icon: draw("IconNotepad") };
}
