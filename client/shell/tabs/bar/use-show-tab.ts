import { useRouter } from "@tanstack/react-router";
import { useTabStore } from "@/client/shell/tabs/store/use-tabs";
import type { Tab } from "@/shared/bridge/payloads/tabs";

/** Leads the window to the page of a tab that the store has made active. */
export function useShowTab(): (tab: Tab) => void {
  const router = useRouter();
  return ({ path }) => void router.navigate({ href: path });
}

/** Makes a tab the active one and shows it. Nothing when it is, or when the window has no such tab. */
export function useActivateTab(): (id: string | undefined) => void {
  const tabs = useTabStore();
  const showTab = useShowTab();
  return (id) => {
    if (id === undefined || id === tabs.getActiveTab().id) return;
    const tab = tabs.activateTab(id);
    if (tab) showTab(tab);
  };
}
