import { appBridge } from "@/client/core/bridge/app-bridge";
import { reopenClosedTab } from "@/client/shell/tabs/store/tab-store";
import { useClosedTabs } from "@/client/shell/tabs/store/use-tabs";
import { useShowTab } from "./use-show-tab";

export function useHasClosedTabs(): boolean {
  return useClosedTabs().length > 0;
}

/** Brings back what was closed last: tabs of this window or, when there are none, another window. */
export function useReopenClosedTab(): () => void {
  const showTab = useShowTab();
  return () => {
    const tab = reopenClosedTab();
    if (tab) showTab(tab);
    else appBridge.send("tab-window:reopen-window");
  };
}
