import { appBridge } from "@/client/core/bridge/app-bridge";
import { useClosedTabs, useTabStore } from "@/client/shell/tabs/store/use-tabs";
import { useShowTab } from "./use-show-tab";

export function useHasClosedTabs(): boolean {
  return useClosedTabs().length > 0;
}

/** Brings back what was closed last: tabs of this window or, when there are none, another window. */
export function useReopenClosedTab(): () => void {
  const store = useTabStore();
  const showTab = useShowTab();
  return () => {
    const tab = store.reopenClosedTab();
    if (tab) showTab(tab);
    else appBridge.send("tab-window:reopen-window");
  };
}
