/*
 * Offers a button that switches a panel between the full page and its place beside something else.
 * FullScreenToggle knows only a yes or no and keeps no state; ExpandCanvasToggle translates
 * between that and the page's layout mode.
 */
import type { LayoutMode } from "@/client/canvas/page/layout-mode";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";

interface FullScreenToggleProps {
  readonly analyticsId: string;
  readonly analyticsCategory: string;
  readonly isFullScreen: boolean;
  readonly onFullScreenChange: (isFullScreen: boolean) => void;
}

/** Gives a panel the whole page, or the room beside it back. */
export function FullScreenToggle({ isFullScreen, onFullScreenChange, ...analytics }: FullScreenToggleProps) {
  // Names what a click will do, not how things stand: a panel in full screen offers
  // "Side-by-side".
  const label = isFullScreen ? "Side-by-side" : "Full screen";
  return (
    <IconButton
      label={label}
      {...analytics}
      size="iconCompact"
      className="text-icon-stroke"
      onClick={() => onFullScreenChange(!isFullScreen)}
    >
      <Icon name={isFullScreen ? "IconMinimize45" : "IconExpand45"} />
    </IconButton>
  );
}

interface ExpandCanvasToggleProps {
  readonly layoutMode: LayoutMode;
  readonly onLayoutModeChange: (mode: LayoutMode) => void;
}

/** Lets the canvas's panel take the page from its chat. */
export function ExpandCanvasToggle({ layoutMode, onLayoutModeChange }: ExpandCanvasToggleProps) {
  // Any other mode counts as not expanded, so a click there leads to "canvas-expanded", and the
  // next one to "split".
  const isExpanded = layoutMode === "canvas-expanded";
  return (
    <FullScreenToggle
      analyticsId={isExpanded ? "restore-canvas-panel" : "expand-canvas-panel"}
      analyticsCategory="canvas"
      isFullScreen={isExpanded}
      onFullScreenChange={(isFullScreen) => onLayoutModeChange(isFullScreen ? "canvas-expanded" : "split")}
    />
  );
}
