import type { ClosedTabGroup, Tab, TabsState } from "@/shared/bridge/payloads/tabs";
import { createId } from "@/shared/identifiers";
import { clamp } from "@/shared/plain-values";

export const HOME_PATH = "/home";
/** Nobody reopens more than that, and each write of the tabs carries them. */
const MAX_CLOSED_GROUPS = 50;

/** Tabs travel between windows, so their ids are random. */
export function createTab(path = HOME_PATH, title?: string): Tab {
  return { id: createId("tab"), path, ...(title && { title }) };
}

export function defaultTabs(): TabsState {
  const tab = createTab();
  return { tabs: [tab], activeTabId: tab.id, closedTabs: [] };
}

export function findTab({ tabs }: TabsState, id: string): Tab | undefined {
  return tabs.find((tab) => tab.id === id);
}

export function activeTabOf(state: TabsState): Tab {
  const tab = findTab(state, state.activeTabId) ?? state.tabs[0];
  if (!tab) throw new Error("A window has lost all its tabs");
  return tab;
}

/** Puts a tab at a place, under another id where its own is taken. */
export function withTab(state: TabsState, tab: Tab, index: number): { state: TabsState; tab: Tab } {
  const added = findTab(state, tab.id) ? { ...tab, id: createId("tab") } : tab;
  const tabs = state.tabs.toSpliced(clamp(index, 0, state.tabs.length), 0, added);
  return { state: { ...state, tabs }, tab: added };
}

export function withTabMoved(state: TabsState, id: string, index: number): TabsState {
  const from = state.tabs.findIndex((tab) => tab.id === id);
  const [tab] = state.tabs.slice(from, from + 1);
  const to = clamp(index, 0, state.tabs.length - 1);
  if (from < 0 || !tab || from === to) return state;
  return { ...state, tabs: state.tabs.toSpliced(from, 1).toSpliced(to, 0, tab) };
}

/** The tabs in another order. One that the order doesn't know, such as one just opened, keeps to the end. */
export function withTabOrder(state: TabsState, order: readonly Tab[]): TabsState {
  const places = new Map(order.map(({ id }, place) => [id, place]));
  const place = ({ id }: Tab) => places.get(id) ?? order.length;
  return { ...state, tabs: state.tabs.toSorted((a, b) => place(a) - place(b)) };
}

/** Without some of its tabs. In the place of the active one stands the tab that moves up, else the last one. */
export function withoutTabs(state: TabsState, isGone: (tab: Tab) => boolean): TabsState {
  const tabs = state.tabs.filter((tab) => !isGone(tab));
  const last = tabs.at(-1);
  if (!last || tabs.length === state.tabs.length) return state;
  if (tabs.some(({ id }) => id === state.activeTabId)) return { ...state, tabs };
  const activePlace = state.tabs.findIndex(({ id }) => id === state.activeTabId);
  const place = state.tabs.slice(0, activePlace).filter((tab) => !isGone(tab)).length;
  return { ...state, tabs, activeTabId: (tabs[place] ?? last).id };
}

/** Closes tabs so that one action brings all of them back. */
export function withTabsClosed(state: TabsState, isClosed: (tab: Tab) => boolean): TabsState {
  const left = withoutTabs(state, isClosed);
  if (left === state) return state;
  const group: ClosedTabGroup = {
    tabs: state.tabs.flatMap((tab, index) =>
      isClosed(tab) ? [{ tab, index, wasActive: tab.id === state.activeTabId }] : [],
    ),
  };
  return { ...left, closedTabs: [...state.closedTabs, group].slice(-MAX_CLOSED_GROUPS) };
}

/** Brings back what was closed last, where it stood. Answers the tab to show, if one of them is to be shown. */
export function withTabsReopened(state: TabsState): { state: TabsState; tab?: Tab } {
  const entries = state.closedTabs.at(-1)?.tabs.toSorted((a, b) => a.index - b.index);
  if (!entries?.length) return { state };
  let reopened: TabsState = { ...state, closedTabs: state.closedTabs.slice(0, -1) };
  let shown: Tab | undefined;
  for (const { tab, index, wasActive } of entries) {
    const inserted = withTab(reopened, tab, index);
    reopened = inserted.state;
    if (wasActive || entries.length === 1) shown = inserted.tab;
  }
  return shown ? { state: { ...reopened, activeTabId: shown.id }, tab: shown } : { state: reopened };
}
