import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { useShowTab } from "@/client/shell/tabs/bar/use-show-tab";
import { useActiveTabId, useClosedTabs, useTabStore, useTabs } from "@/client/shell/tabs/store/use-tabs";
import { useReadyForTabs } from "./use-ready-for-tabs";

/** Tells the host which tabs the window has, and takes over those that the host hands it. */
export function useTabWindow(): void {
  const tabs = useTabs();
  const store = useTabStore();
  const activeTabId = useActiveTabId();
  const closedTabs = useClosedTabs();
  const showTab = useShowTab();
  useReadyForTabs();

  useEffect(() => {
    // What a drag only holds over this window is still another's.
    const own = tabs.filter(({ id }) => id !== store.getPreviewTabId());
    const active = own.find(({ id }) => id === activeTabId) ?? own[0];
    appBridge.send("tab-window:state-changed", {
      activePath: active?.path ?? "/home",
      tabs: own,
      activeTabId,
      closedTabs: [...closedTabs],
    });
  }, [store, tabs, activeTabId, closedTabs]);

  useBridgeEvent("tab-window:reset-tabs", () => {
    store.resetTabs();
    showTab(store.getActiveTab());
  });
  useBridgeEvent("tab-window:forget-tabs", ({ windowId }) => store.dropTabWindowSeed(windowId));
  useBridgeEvent("tab-window:adopt-tab", ({ tab }) => {
    const adopted = store.adoptTab(tab);
    if (adopted) showTab(adopted);
  });
  useBridgeEvent("tab-window:adopt-tabs", (state) => {
    const active = store.adoptTabs(state);
    if (active) showTab(active);
  });
  useBridgeEvent("tab-drag:request-merge", () => {
    const [tab, ...others] = store.getTabs();
    if (!tab || others.length > 0) return;
    // Without an answer the window stays where it is.
    appBridge.invoke("tab-drag:merge-window", { tab }).catch(() => {});
  });
  useBridgeEvent("tab-drag:window-merged", () => {
    // Its tab is the other window's now.
    store.resetTabs();
    showTab(store.getActiveTab());
    if (appBridge.popoutWindowId !== null) store.dropTabWindowSeed(appBridge.popoutWindowId);
  });
}
