import { useState } from "react";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";

/**
 * The tabs whose views are there, out of sight or not: a tab keeps its state once it was looked at. A terminal begins
 * only when somebody sees it.
 */
export function useMountedTabs(activeTab: PanelTabId, isPanelVisible: boolean): ReadonlySet<PanelTabId> {
  const isWaiting = activeTab === "terminal" && !isPanelVisible;
  const [mounted, setMounted] = useState<ReadonlySet<PanelTabId>>(
    () => new Set(["canvas", isWaiting ? "library" : activeTab]),
  );
  if (isWaiting || mounted.has(activeTab)) return mounted;
  const next = new Set([...mounted, activeTab]);
  setMounted(next);
  return next;
}
