/** No side panel gets narrower by dragging. */
export const MIN_SIDE_PANEL_WIDTH_PX = 300;

interface WidthSources {
  /** What the caller holds, if it keeps the width itself. */
  readonly width: number | undefined;
  /** What storage holds: a number of pixels or a CSS length. */
  readonly storedWidth: number | string | null;
  readonly defaultWidth: number;
}

/** The panel's width as a CSS length. */
export function resolveSidebarWidth({ width, storedWidth, defaultWidth }: WidthSources): string {
  if (width !== undefined) return `${width}px`;
  if (typeof storedWidth === "string" && storedWidth !== "") return storedWidth;
  // Panels that were closed by dragging have left widths of nothing.
  if (typeof storedWidth === "number" && storedWidth > 1) return `${storedWidth}px`;
  return `${defaultWidth}px`;
}

export interface SidebarLimits {
  /** The largest width for any reason, in pixels. */
  readonly largest: number;
  readonly parentWidth: number | undefined;
  /** What the rest of the row needs. */
  readonly remainingWidthThreshold: number | undefined;
  /** How far a drag may reach into that before the panel's owner has to make room. */
  readonly overshoot: number | undefined;
}

export interface ResizedSidebar {
  readonly width: number;
  readonly isBeyondThreshold: boolean;
}

export function resizeSidebar(wanted: number, limits: SidebarLimits): ResizedSidebar {
  const { largest, parentWidth, remainingWidthThreshold: threshold } = limits;
  const limit = (width: number) => Math.max(Math.min(width, largest), MIN_SIDE_PANEL_WIDTH_PX);
  const remaining = parentWidth === undefined ? Number.POSITIVE_INFINITY : parentWidth - wanted;
  if (!threshold || parentWidth === undefined || remaining >= threshold) {
    return { width: limit(wanted), isBeyondThreshold: false };
  }
  const { overshoot = threshold / 2 } = limits;
  return { width: limit(parentWidth - threshold), isBeyondThreshold: remaining < threshold - overshoot };
}
