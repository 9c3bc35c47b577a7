import { contains } from "@/host/platform/rectangles";
import type { NativeWindow, Point } from "@/host/platform/window";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";

/** The pages' top bar, in which the tabs stand. */
const TAB_BAR_HEIGHT = 40;

/** The window whose tabs lie under the point, as if one window weren't there. */
export function tabBarAt(
  point: Point,
  appWindows: AppWindowRegistry,
  ignored?: NativeWindow,
): NativeWindow | undefined {
  const inFront = appWindows
    .records()
    .find(
      ({ window }) =>
        window !== ignored && window.isVisible() && !window.isMinimized() && contains(window.bounds(), point),
    );
  // A page covers the tabs of the windows below it.
  return inFront?.tabState && point.y < tabBarEnd(inFront.window) ? inFront.window : undefined;
}

/** Where the window's page begins below its tabs. */
export function tabBarEnd(window: NativeWindow): number {
  return window.bounds().y + TAB_BAR_HEIGHT * window.page.zoomFactor();
}

/** The point's place across the window's page. */
export function localXOf(window: NativeWindow, point: Point): number {
  return (point.x - window.bounds().x) / window.page.zoomFactor();
}
