/*
 * Renders a panel's header from props alone: a button to leave, a title, and controls that depend
 * on what is shown. It holds no state, so a press goes out through a callback and the header
 * changes once the parent passes new props. Whether the terminal tab is active is settled first
 * and overrules the item in the button, the title and the accessory alike. The choice of button is
 * worked out as plain data by wayBack and then spread into BackButton.
 */
import type { ReactElement } from "react";
import type { Canvas } from "@/api/types";
import type { LayoutMode } from "@/client/canvas/page/layout-mode";
import { ExpandCanvasToggle } from "@/client/canvas/tabs/full-screen-toggle";
import type { PanelItem, PanelTabId } from "@/client/canvas/tabs/panel-item";
import { PanelItemAccessory } from "@/client/canvas/tabs/panel-item-header";
import { panelTabButtonId } from "@/client/canvas/tabs/panel-tab-ids";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";

interface PanelNavigationBarProps {
  readonly canvas: Canvas;
  readonly activePanelTab: PanelTabId;
  /** The item that the panel shows. */
  readonly activeLibraryItem: PanelItem;
  /**
   * Optional together with its callback: the expand toggle is left out unless both are given, and
   * on the library tab it is left out even then.
   */
  readonly layoutMode?: LayoutMode;
  readonly onLayoutModeChange?: (mode: LayoutMode) => void;
  readonly onActivePanelTabChange: (tab: PanelTabId) => void;
  /**
   * Serves two controls, the button at the left and the accessory's close action, so both leave
   * the item in the same way.
   */
  readonly onBackToLibrary: () => void;
  readonly onReplacePanelTab: (oldId: PanelTabId, newId: PanelTabId) => void;
  readonly onOpenVersionHistory: () => void;
}

/** Stands over a panel without tabs: what it shows, and the way back to the library. */
export function PanelNavigationBar({
  canvas,
  activePanelTab,
  activeLibraryItem: item,
  layoutMode,
  onLayoutModeChange,
  onActivePanelTabChange,
  onBackToLibrary,
  onReplacePanelTab,
  onOpenVersionHistory,
}: PanelNavigationBarProps) {
  // An item is passed even while the terminal is shown, so its label, icon and accessory have to
  // be held back by this flag.
  const isTerminal = activePanelTab === "terminal";
  return (
    <header className="flex min-h-11 shrink-0 flex-wrap items-center gap-1 border-border border-b px-2.5 py-1.5">
      <BackButton {...wayBack(canvas, item, isTerminal)} onClick={onBackToLibrary} />
      <PanelTitle
        id={panelTabButtonId(activePanelTab)}
        icon={isTerminal ? <Icon name="IconCode" size={14} /> : item.icon}
        label={isTerminal ? "Terminal" : item.label}
      />
      {!isTerminal && (item.kind === "attachment" || item.kind === "canvas") && (
        <PanelItemAccessory
          canvas={canvas}
          item={item}
          onActivatePanelTab={onActivePanelTabChange}
          onClosePanelTab={onBackToLibrary}
          onReplacePanelTab={onReplacePanelTab}
          onOpenVersionHistory={onOpenVersionHistory}
        />
      )}
      {activePanelTab !== "library" && layoutMode && onLayoutModeChange && (
        <ExpandCanvasToggle layoutMode={layoutMode} onLayoutModeChange={onLayoutModeChange} />
      )}
    </header>
  );
}

interface WayBack {
  readonly label: string;
  readonly icon: "IconCrossSmall" | "IconArrowLeft";
  readonly analyticsId: string;
}

/**
 * The order of the checks matters. The terminal comes first because the item passed along with it
 * may be an attachment or a canvas, which would otherwise pick the wrong label.
 */
function wayBack({ canvas_type }: Canvas, { kind }: PanelItem, isTerminal: boolean): WayBack {
  if (isTerminal) {
    return { label: "Close Terminal", icon: "IconCrossSmall", analyticsId: "close-canvas-terminal" };
  }
  // In a wiki even an attachment or a canvas skips this branch and gets the arrow with "Back to
  // wiki page". Elsewhere an attachment gets the cross with "Close file preview".
  if (canvas_type !== "wiki" && (kind === "attachment" || kind === "canvas")) {
    const label = kind === "canvas" ? "Close Canvas" : "Close file preview";
    return { label, icon: "IconCrossSmall", analyticsId: "close-canvas-item-preview" };
  }
  const label = canvas_type === "wiki" ? "Back to wiki page" : "Back to Library";
  return { label, icon: "IconArrowLeft", analyticsId: "back-to-canvas-library" };
}

function BackButton({ label, icon, analyticsId, onClick }: WayBack & { readonly onClick: () => void }) {
  return (
    <IconButton
      label={label}
      size="iconCompact"
      analyticsId={analyticsId}
      analyticsCategory="canvas-library"
      className="text-icon-stroke"
      onClick={onClick}
    >
      <Icon name={icon} />
    </IconButton>
  );
}

interface PanelTitleProps {
  readonly id: string;
  /**
   * Has to render an svg as its outermost element: the heading keeps direct svg children from
   * shrinking, and a wrapper around the icon would escape that rule.
   */
  readonly icon: ReactElement;
  readonly label: string;
}

/**
 * The heading takes the free width, which pushes the controls after it to the far end, and it may
 * shrink below the width of its text so that a long label can be cut.
 */
function PanelTitle({ id, icon, label }: PanelTitleProps) {
  return (
    <h2
      id={id}
      className="posthog-sensitive flex min-w-0 flex-1 items-center gap-1.5 font-medium text-sm [&>svg]:shrink-0"
    >
      {icon}
      <TruncatedText>{label}</TruncatedText>
    </h2>
  );
}
