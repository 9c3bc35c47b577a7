import type { Canvas } from "@/api/types";
import { ExpandCanvasToggle } from "@/client/canvas/tabs/full-screen-toggle";
import type { PanelItem } from "@/client/canvas/tabs/panel-item";
import { PanelItemAccessory } from "@/client/canvas/tabs/panel-item-header";
import { PanelTabStrip } from "@/client/canvas/tabs/panel-tab-strip";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import type { LayoutMode } from "./layout-mode";
import type { CanvasView } from "./use-canvas-view";

interface CanvasPanelStripProps {
  readonly canvas: Canvas;
  readonly tabs: readonly PanelItem[];
  readonly view: CanvasView;
  readonly mode: LayoutMode;
  readonly onOpenVersionHistory: () => void;
}

/** The open tabs, with what can be done with the text while it is in sight. */
export function CanvasPanelStrip({ canvas, tabs, view, mode, onOpenVersionHistory }: CanvasPanelStripProps) {
  const activeItem = tabs.find(({ id }) => id === view.activePanelTab);
  return (
    <PanelTabStrip
      tabs={tabs}
      activeTab={view.activePanelTab}
      onSelectTab={view.openPanelTab}
      onCloseTab={view.closePanelTab}
      onNewTab={() => view.openPanelTab("library")}
      end={
        <div className="flex shrink-0 items-center">
          {activeItem?.kind === "canvas" && (
            <PanelItemAccessory
              canvas={canvas}
              item={activeItem}
              onActivatePanelTab={view.openPanelTab}
              onClosePanelTab={view.closePanelTab}
              onReplacePanelTab={view.replacePanelTab}
              onOpenVersionHistory={onOpenVersionHistory}
            />
          )}
          <IconButton
            label="Terminal"
            size="iconCompact"
            analyticsId="open-canvas-terminal"
            analyticsCategory="canvas-panel"
            className="text-icon-stroke"
            onClick={() => view.openPanelTab("terminal")}
          >
            <Icon name="IconConsoleSimple" />
          </IconButton>
          <ExpandCanvasToggle layoutMode={mode} onLayoutModeChange={view.setLayoutMode} />
        </div>
      }
    />
  );
}
