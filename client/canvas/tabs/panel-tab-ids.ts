import type { PanelTabId } from "./panel-item";

export const attachmentTabId = (attachmentId: string): PanelTabId => `attachment:${attachmentId}`;
export const fileTabId = (fileId: string): PanelTabId => `file:${fileId}`;

/** The element ids of a tab's button, or of what stands as its title, and of the region that it shows. */
export const panelTabButtonId = (tab: PanelTabId): string => `canvas-panel-tab-${tab}`;
export const panelTabRegionId = (tab: PanelTabId): string => `canvas-panel-region-${tab}`;
