import type { Canvas } from "@/api/types";
import { attachmentOfTab } from "@/client/canvas/tabs/canvas-attachments";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import { attachmentTabId } from "@/client/canvas/tabs/panel-tab-ids";
import { parsePanelTabId } from "@/client/chat/panel/markers/panel-tab-id";
import { getStorageItem } from "@/client/core/storage/page-storage";
import type { LayoutMode } from "./layout-mode";

/** The tabs and the division of a canvas's page, as somebody left them and finds them again. */
export interface CanvasViewState {
  readonly layoutMode: LayoutMode;
  readonly activePanelTab: PanelTabId;
  /** Whether a narrow window shows the panel, not the chat. */
  readonly mobilePanelOpen: boolean;
  /** In the order of the strip. The active tab is always among them. */
  readonly openPanelTabs: readonly PanelTabId[];
}

const LAYOUT_MODES: readonly unknown[] = ["chat-only", "split", "canvas-expanded"] satisfies LayoutMode[];

export const canvasViewStateKey = (canvasId: string): string => `canvas-${canvasId}-view-state`;

export function readCanvasViewState(canvas: Canvas): CanvasViewState {
  const stored = getStorageItem<Partial<Record<keyof CanvasViewState, unknown>>>({
    key: canvasViewStateKey(canvas.id),
  });
  if (!stored || !isLayoutMode(stored.layoutMode)) return firstViewState(canvas);

  const { layoutMode, mobilePanelOpen, openPanelTabs } = stored;
  const activePanelTab = shownTab(canvas, stored.activePanelTab);
  return {
    layoutMode,
    activePanelTab,
    mobilePanelOpen: typeof mobilePanelOpen === "boolean" ? mobilePanelOpen : layoutMode !== "chat-only",
    openPanelTabs: openTabs(canvas, openPanelTabs, activePanelTab),
  };
}

function firstViewState(canvas: Canvas): CanvasViewState {
  const layoutMode = defaultLayout(canvas);
  const storedTab = getStorageItem<unknown>({ key: `canvas-${canvas.id}-active-panel-view` });
  const activePanelTab = shownTab(canvas, storedTab);
  return {
    layoutMode,
    activePanelTab,
    mobilePanelOpen: layoutMode !== "chat-only",
    openPanelTabs: [activePanelTab],
  };
}

/** The talk stands alone only as long as it is all there is: with a text, or without a talk, the text shows. */
function defaultLayout(canvas: Canvas): LayoutMode {
  const isTalkAlone = canvas.canvas_type === "chat" ? canvas.default_chat !== null : hasFailed(canvas);
  return isTalkAlone && !hasText(canvas) ? "chat-only" : "split";
}

/** The text of a run that goes on or has just ended may still be on its way. */
function hasFailed({ agent_execution }: Canvas): boolean {
  return agent_execution?.status === "error_failed";
}

function hasText({ content, action_items }: Canvas): boolean {
  return Boolean(content?.trim() || action_items?.length);
}

function isLayoutMode(value: unknown): value is LayoutMode {
  return LAYOUT_MODES.includes(value);
}

function openTabs(canvas: Canvas, stored: unknown, activeTab: PanelTabId): readonly PanelTabId[] {
  const tabs = Array.isArray(stored) ? stored.filter((tab) => canShowPanelTab(canvas, tab)) : [];
  return [...new Set([...tabs, activeTab])];
}

function shownTab(canvas: Canvas, tab: unknown): PanelTabId {
  return canShowPanelTab(canvas, tab) ? tab : defaultTab(canvas);
}

/** Who talks about a space looks at it meanwhile. */
function defaultTab(canvas: Canvas): PanelTabId {
  const spaceTab = `space:${canvas.space_key ?? ""}`;
  return canShowPanelTab(canvas, spaceTab) ? spaceTab : "canvas";
}

/** Whether the panel of this canvas has a view for a tab. */
export function canShowPanelTab(canvas: Canvas, tab: unknown): tab is PanelTabId {
  const reference = typeof tab === "string" ? parsePanelTabId(tab) : undefined;
  switch (reference?.kind) {
    case "canvas":
      return true;
    case "library":
    case "terminal":
    case "file":
    case "space":
    case "transcript":
      return canvas.type === "detailed";
    case "attachment":
      return attachmentOfTab(canvas, attachmentTabId(reference.attachmentId)) !== undefined;
    default:
      return false;
  }
}
