import type { Display, Displays } from "@/host/platform/platform";
import { intersection } from "@/host/platform/rectangles";
import type { Rectangle } from "@/host/platform/window";

export const MIN_WINDOW_SIZE = { width: 500, height: 500 };
const DEFAULT_WIDTH = 1280;
const DEFAULT_HEIGHT = 800;
/** Room that a first window leaves around itself on a small screen, both sides together. */
const MARGIN = 40;
/** As much of the title bar as a hand needs to drag the window back. */
const GRIP = { width: 80, height: 24 };

export function defaultWindowBounds({ workArea }: Display): Rectangle {
  const width = Math.min(DEFAULT_WIDTH, Math.max(workArea.width - MARGIN, 0));
  const height = Math.min(DEFAULT_HEIGHT, Math.max(workArea.height - MARGIN, 0));
  return {
    x: workArea.x + Math.round((workArea.width - width) / 2),
    y: workArea.y + Math.round((workArea.height - height) / 2),
    width,
    height,
  };
}

/** What the settings file holds may be anything. */
export function isRectangle(value: unknown): value is Rectangle {
  if (typeof value !== "object" || value === null) return false;
  const { x, y, width, height } = value as Partial<Rectangle>;
  return [x, y, width, height].every(Number.isFinite);
}

/** Whole within a display's work area, as far as that goes. */
export function fitInto({ workArea }: Display, bounds: Rectangle): Rectangle {
  const width = Math.min(bounds.width, workArea.width);
  const height = Math.min(bounds.height, workArea.height);
  const right = workArea.x + workArea.width - width;
  const bottom = workArea.y + workArea.height - height;
  return {
    x: Math.round(Math.min(Math.max(bounds.x, workArea.x), right)),
    y: Math.round(Math.min(Math.max(bounds.y, workArea.y), bottom)),
    width,
    height,
  };
}

/** Where a window stood before, unless that can't be used any more. One too large for its display shrinks. */
export function usableBounds(saved: unknown, displays: Displays): Rectangle | undefined {
  if (!isRectangle(saved) || !isWithinReach(saved, displays.all())) return undefined;
  const display = displays.nearestTo({ x: saved.x + saved.width / 2, y: saved.y });
  const { width, height } = display.workArea;
  return saved.width > width || saved.height > height ? fitInto(display, saved) : saved;
}

/** False for bounds that were saved on a display which is gone: a window there could never be reached. */
function isWithinReach(bounds: Rectangle, displays: readonly Display[]): boolean {
  const titleBar = { ...bounds, height: GRIP.height };
  return displays.some(({ workArea }) => {
    const shown = intersection(titleBar, workArea);
    return shown.width >= GRIP.width && shown.height >= GRIP.height / 2;
  });
}
