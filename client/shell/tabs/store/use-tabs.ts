import { atom, getDefaultStore, useAtomValue } from "jotai";
import { provideWindowTabs } from "@/client/core/navigation/window-tabs";
import type { ClosedTabGroup, Tab } from "@/shared/bridge/payloads/tabs";
import { canStep } from "./tab-history";
import type { TabStore } from "./tab-store";

const providedAtom = atom<TabStore | null>(null);
const tabStoreAtom = atom((get) => {
  const tabs = get(providedAtom);
  if (!tabs) throw new Error("The tabs of the window are shown before they were made");
  return tabs;
});

// Each view hears only of the part that it reads.
const tabListAtom = atom((get) => get(get(tabStoreAtom).tabsAtom).tabs);
const activeTabIdAtom = atom((get) => get(get(tabStoreAtom).tabsAtom).activeTabId);
const closedTabsAtom = atom((get) => get(get(tabStoreAtom).tabsAtom).closedTabs);
const isDraggingTabAtom = atom((get) => get(get(tabStoreAtom).isDraggingAtom));
const activeHistoryAtom = atom((get) => get(get(tabStoreAtom).historiesAtom).get(get(activeTabIdAtom)));
const canGoBackAtom = atom((get) => canStep(get(activeHistoryAtom), -1));
const canGoForwardAtom = atom((get) => canStep(get(activeHistoryAtom), 1));

/** Hands the window's tabs to the views that show them, and to pages that open others in tabs. */
export function provideTabs(tabs: TabStore): void {
  getDefaultStore().set(providedAtom, tabs);
  provideWindowTabs({
    openInBackground: (path, title) => void tabs.openTabInBackground(path, title),
    openInNewWindow: (path, title) => tabs.openPageWindow(path, title),
  });
}

/** What changes the window's tabs, and answers handlers how they stand. It never makes a view draw again. */
export function useTabStore(): TabStore {
  return useAtomValue(tabStoreAtom);
}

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
