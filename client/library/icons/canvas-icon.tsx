import type { ReactNode } from "react";
import type { Canvas, CanvasType } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import { getSourceKindDisplay } from "@/client/things/connection/cards/source-kind-display";
import { ItemIcon } from "./item-icon";

const SIZES = { sm: "size-4", md: "size-5", lg: "size-7 text-xl" };
type Size = keyof typeof SIZES;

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
  readonly originSystemName?: string;
}

/** The icon, emoji or picture that a canvas was given, or nothing. */
export function renderCanvasCustomIcon({ icon, icon_url }: Canvas, size: Size, filled = false): ReactNode {
  if (!icon && !icon_url) return null;
  return (
    <ItemIcon icon={icon} iconUrl={icon_url} fallback="IconNotepad" filled={filled} className={SIZES[size]} />
  );
}

/** What stands for a canvas: the icon it was given, or else one for its kind or its origin. */
export function getCanvasIcon(canvas: Canvas, size: Size = "md", filled = false): CanvasIcon {
  const { canvas_type = "default", external_origins, calendar_event, prompt_blueprint } = canvas;
  const draw = (name: IconName) => <Icon name={name} filled={filled} className={`${SIZES[size]} shrink-0`} />;
  const customIcon = renderCanvasCustomIcon(canvas, size, filled);
  if (customIcon) return { icon: customIcon };
  // A reduced record: what kind of canvas it is isn't for everybody.
  if (!external_origins) return { icon: draw("IconNotepad") };
  const typeIcon = ICONS_BY_TYPE[canvas_type] ?? (prompt_blueprint && "IconPlayCircle");
  if (typeIcon) return { icon: draw(typeIcon) };
  const origin = external_origins[0];
  if (origin?.type) {
    const { icon, systemName } = getSourceKindDisplay(origin.type, {
      className: `${SIZES[size]} shrink-0`,
      filled,
    });
    return {
      icon,
      subtitle: origin.origin_label,
      url: origin.origin_url,
      originSystemName: systemName,
    };
  }
  if (calendar_event) {
    const { provider, title } = calendar_event;
    const isOutlook = provider === "outlook";
    return { icon: isOutlook ? <OutlookLogo size={size} /> : draw("IconCalendar2"), subtitle: title };
  }
  return { icon: draw("IconNotepad") };
}

function OutlookLogo({ size }: { readonly size: Size }) {
  return <img src={resourceSource("outlook").logoUrl} alt="" className={`${SIZES[size]} shrink-0`} />;
}
