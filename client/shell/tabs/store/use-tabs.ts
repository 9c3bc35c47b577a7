import { atom, useAtomValue } from "jotai";
import type { ClosedTabGroup, Tab } from "@/shared/bridge/payloads/tabs";
import { canStep } from "./tab-history";
import { isDraggingTabAtom, tabHistoriesAtom, tabsAtom } from "./tab-store";

// Each view hears only of the part that it reads.
const tabListAtom = atom((get) => get(tabsAtom).tabs);
const activeTabIdAtom = atom((get) => get(tabsAtom).activeTabId);
const closedTabsAtom = atom((get) => get(tabsAtom).closedTabs);
const activeHistoryAtom = atom((get) => get(tabHistoriesAtom).get(get(activeTabIdAtom)));
const canGoBackAtom = atom((get) => canStep(get(activeHistoryAtom), -1));
const canGoForwardAtom = atom((get) => canStep(get(activeHistoryAtom), 1));

export function useTabs(): readonly Tab[] {
  return useAtomValue(tabListAtom);
}

export function useActiveTabId(): string {
  return useAtomValue(activeTabIdAtom);
}

export function useClosedTabs(): readonly ClosedTabGroup[] {
  return useAtomValue(closedTabsAtom);
}

export function useIsDraggingTab(): boolean {
  return useAtomValue(isDraggingTabAtom);
}

export function useCanGoBack(): boolean {
  return useAtomValue(canGoBackAtom);
}

export function useCanGoForward(): boolean {
  return useAtomValue(canGoForwardAtom);
}
