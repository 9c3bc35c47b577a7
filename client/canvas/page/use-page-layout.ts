import { useStorageState } from "@/client/core/ui/use-storage-state";
import type { CanvasViewState } from "./canvas-view-state";
import type { LayoutMode } from "./layout-mode";
import { panelTargetWidth, ROOM_FOR_BOTH_PX } from "./panel-width";
import { useLayoutWidth } from "./use-layout-width";

export interface PageLayout {
  /** For the element that holds chat and panel. */
  readonly ref: (element: HTMLElement | null) => void;
  readonly mode: LayoutMode;
  /** Whether there is room for one side only. */
  readonly isNarrow: boolean;
  readonly layoutWidth: number | null;
  readonly panelWidth: number;
  readonly widthPreference: number | null;
  readonly setWidthPreference: (width: number) => void;
}

/** The present division of a canvas's page, as its reader wants it and the window allows. */
export function usePageLayout(view: CanvasViewState, hasChats: boolean): PageLayout {
  const [layoutWidth, ref] = useLayoutWidth();
  const [widthPreference, setWidthPreference] = useStorageState<number>({ key: "canvas-panel-width" });
  const isNarrow = layoutWidth !== null && layoutWidth < ROOM_FOR_BOTH_PX;
  const mode = hasChats ? shownMode(view, isNarrow) : "canvas-expanded";
  const panelWidth = panelTargetWidth(mode, layoutWidth, widthPreference);
  return { ref, mode, isNarrow, layoutWidth, panelWidth, widthPreference, setWidthPreference };
}

/** Where there is no room for both, one side of the canvas shows at a time. */
function shownMode({ layoutMode, mobilePanelOpen }: CanvasViewState, isNarrow: boolean): LayoutMode {
  if (!isNarrow) return layoutMode;
  return mobilePanelOpen ? "canvas-expanded" : "chat-only";
}
