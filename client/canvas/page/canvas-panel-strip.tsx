/*
 * Binds the tab strip to the page's state: the tabs come from the panel's items, and choosing,
 * closing or adding one goes to the view, which changes what the panel's content draws. The plus
 * for a new tab leads to the library, from which things are opened. At the end stand the text's
 * own actions, the terminal button and the toggle for the panel's full width.
 */
import { ExpandCanvasToggle } from "@/client/canvas/tabs/full-screen-toggle";
import { PanelItemAccessory } from "@/client/canvas/tabs/panel-item-header";
import { PanelTabStrip } from "@/client/canvas/tabs/panel-tab-strip";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { useCanvasPage } from "./canvas-page-context";
import { usePanelItems } from "./panel-items-provider";

/** The open tabs, with what can be done with the text while it is in sight. */
export function CanvasPanelStrip() {
  const { canvas, view, layout, openHistory } = useCanvasPage();
  const { tabs } = usePanelItems();
  // Undefined while the active tab isn't among the items; the text's actions are then left out, as
  // they are for tabs of another kind.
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
              onOpenVersionHistory={openHistory}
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
          <ExpandCanvasToggle layoutMode={layout.mode} onLayoutModeChange={view.setLayoutMode} />
        </div>
      }
    />
  );
}
