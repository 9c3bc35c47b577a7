/*
 * Fits the general tab strip to this panel with its element ids and its name for analytics. These
 * come after the spread props, so nothing a caller passes along can replace them.
 */
import { TabStrip, type TabStripProps } from "@/client/kit/tabs/tab-strip";
import type { PanelItem, PanelTabId } from "./panel-item";
import { panelTabButtonId, panelTabRegionId } from "./panel-tab-ids";

interface PanelTabStripProps
  extends Pick<TabStripProps, "onSelectTab" | "onCloseTab" | "onNewTab" | "start" | "end" | "className"> {
  readonly tabs: readonly PanelItem[];
  readonly activeTab: PanelTabId;
}

/** The tabs of the panel beside the chat. */
export function PanelTabStrip(props: PanelTabStripProps) {
  return (
    <TabStrip
      {...props}
      tabElementId={panelTabButtonId}
      panelElementId={panelTabRegionId}
      analyticsName="canvas-panel"
    />
  );
}
