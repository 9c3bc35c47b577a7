import type { KeyboardEvent, ReactNode } from "react";
import type { Canvas } from "@/api/types";
import { describePanelTab } from "@/client/canvas/tabs/describe-panel-tab";
import type { PanelTabId, PanelTabSources } from "@/client/canvas/tabs/panel-item";
import { PanelTabContent } from "@/client/canvas/tabs/panel-tab-content";
import { panelTabButtonId, panelTabRegionId } from "@/client/canvas/tabs/panel-tab-ids";
import { CanvasDocument } from "./canvas-document";
import { CanvasDocumentScroller } from "./canvas-document-scroller";
import { useMountedTabs } from "./use-mounted-tabs";

interface CanvasPanelContentProps {
  readonly canvas: Canvas;
  readonly autoFocus: boolean;
  readonly isPanelVisible: boolean;
  readonly isCurrentChatLoading: boolean;
  readonly activePanelTab: PanelTabId;
  readonly openPanelTabs: readonly PanelTabId[];
  readonly panelTabSources: PanelTabSources;
  /** Whether a strip of tabs stands above, from which tabs are closed for good. */
  readonly panelTabsShown?: boolean;
  readonly onClosePanelTab: (tab: PanelTabId) => void;
}

/** What the open tabs of the panel show. One is in sight, the others wait as they were left. */
export function CanvasPanelContent({
  canvas,
  autoFocus,
  isPanelVisible,
  isCurrentChatLoading,
  activePanelTab,
  openPanelTabs,
  panelTabSources,
  panelTabsShown = false,
  onClosePanelTab,
}: CanvasPanelContentProps) {
  const mountedTabs = useMountedTabs(activePanelTab, isPanelVisible);
  const isKept = (tab: PanelTabId) =>
    !panelTabsShown || tab === activePanelTab || openPanelTabs.includes(tab);
  const otherTabs = [...mountedTabs].filter((tab) => tab !== "canvas" && tab !== "library" && isKept(tab));
  const region = (tab: PanelTabId) => ({
    tab,
    isActive: tab === activePanelTab,
    hasTabButton: panelTabsShown,
  });

  const endShell = (event: KeyboardEvent) => {
    const isCtrlD =
      event.ctrlKey && !event.metaKey && !event.altKey && !event.shiftKey && event.code === "KeyD";
    if (!isCtrlD) return;
    event.preventDefault();
    event.stopPropagation();
    onClosePanelTab("terminal");
  };
  return (
    <>
      {otherTabs.map((tab) => (
        <PanelRegion
          key={tab}
          {...region(tab)}
          label={describePanelTab(tab, panelTabSources)?.label ?? "Tab"}
          onKeyDownCapture={tab === "terminal" ? endShell : undefined}
        >
          <PanelTabContent tab={tab} canvas={canvas} onClose={() => onClosePanelTab(tab)} />
        </PanelRegion>
      ))}
      <PanelRegion {...region("canvas")} label={canvas.title || "Canvas"}>
        <CanvasDocumentScroller canvasId={canvas.id} isCurrentChatLoading={isCurrentChatLoading}>
          <CanvasDocument canvas={canvas} autoFocus={autoFocus} />
        </CanvasDocumentScroller>
      </PanelRegion>
    </>
  );
}

interface PanelRegionProps {
  readonly tab: PanelTabId;
  readonly label: string;
  readonly isActive: boolean;
  readonly hasTabButton: boolean;
  readonly onKeyDownCapture?: ((event: KeyboardEvent) => void) | undefined;
  readonly children: ReactNode;
}

/** The place of one tab. */
function PanelRegion({ tab, label, isActive, hasTabButton, ...props }: PanelRegionProps) {
  const name = hasTabButton
    ? { role: "tabpanel", "aria-labelledby": panelTabButtonId(tab) }
    : { role: "region", "aria-label": label };
  return (
    <div
      {...props}
      {...name}
      id={panelTabRegionId(tab)}
      hidden={!isActive}
      className="flex min-h-0 flex-1 flex-col"
    />
  );
}
