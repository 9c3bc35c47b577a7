import { FORCE_UPGRADE_PATH } from "@/client/core/updates/force-upgrade-path";
import { pagePath } from "@/client/shell/tabs/page-path";
import type { ClosedTabGroup, Tab, TabsState } from "@/shared/bridge/payloads/tabs";
import { isRecord, listIn } from "@/shared/plain-values";
import { HOME_PATH } from "./tabs-state";

/** The tabs of everybody who uses a window. */
export interface TabSets {
  readonly byUserId: ReadonlyMap<string, TabsState>;
  /** Opened while it wasn't known who sits there. */
  readonly unowned: TabsState | undefined;
  readonly activeUserId: string | null;
}

/** What stands in storage. Without a version it is one person's tabs. */
export interface StoredTabs {
  readonly version: 2;
  readonly byUserId: Readonly<Record<string, TabsState>>;
  readonly unowned?: TabsState;
  readonly activeUserId: string | null;
}

/** Reads whatever stands in storage. A set in which no tab can be used counts for nothing. */
export function readTabSets(stored: unknown): TabSets {
  if (!isRecord(stored)) return { byUserId: new Map(), unowned: undefined, activeUserId: null };
  if (stored.version !== 2) {
    const state = readTabsState(stored);
    const userId = textOf(stored.userId);
    return {
      byUserId: new Map(state && userId ? [[userId, state]] : []),
      unowned: userId ? undefined : state,
      activeUserId: state && userId ? userId : null,
    };
  }
  const byUserId = new Map<string, TabsState>();
  for (const [userId, value] of Object.entries(isRecord(stored.byUserId) ? stored.byUserId : {})) {
    const state = readTabsState(value);
    if (state) byUserId.set(userId, state);
  }
  return { byUserId, unowned: readTabsState(stored.unowned), activeUserId: textOf(stored.activeUserId) };
}

export function writeTabSets({ byUserId, unowned, activeUserId }: TabSets): StoredTabs {
  return { version: 2, byUserId: Object.fromEntries(byUserId), ...(unowned && { unowned }), activeUserId };
}

/** Tabs as another window or storage hands them over: each id once, one of them active. */
export function readTabsState(value: unknown): TabsState | undefined {
  if (!isRecord(value)) return undefined;
  const known = new Set<string>();
  const tabs = listIn(value.tabs).flatMap((entry) => {
    const tab = readTab(entry);
    if (!tab || known.has(tab.id)) return [];
    known.add(tab.id);
    return [tab];
  });
  const [first] = tabs;
  if (!first) return undefined;
  const activeTabId = textOf(value.activeTabId) ?? "";
  return {
    tabs,
    activeTabId: known.has(activeTabId) ? activeTabId : first.id,
    closedTabs: listIn(value.closedTabs).flatMap(readClosedGroup),
  };
}

export function readTab(value: unknown): Tab | undefined {
  if (!isRecord(value)) return undefined;
  const [id, path, title] = [textOf(value.id), textOf(value.path), textOf(value.title)];
  // Two slashes would lead to another site.
  if (!id || !path || !/^\/(?![/\\])/.test(path)) return undefined;
  // The first page only leads on, and not again once it waits out of sight. The other one was stored by earlier versions.
  const isPage = path !== "/" && pagePath(path) !== FORCE_UPGRADE_PATH;
  return { id, path: isPage ? path : HOME_PATH, ...(title && { title }) };
}

function readClosedGroup(value: unknown): ClosedTabGroup[] {
  const tabs = listIn(isRecord(value) ? value.tabs : []).flatMap((entry) => {
    if (!isRecord(entry)) return [];
    const tab = readTab(entry.tab);
    const index = Number.isInteger(entry.index) ? Number(entry.index) : 0;
    return tab ? [{ tab, index, wasActive: entry.wasActive === true }] : [];
  });
  return tabs.length > 0 ? [{ tabs }] : [];
}

function textOf(value: unknown): string | null {
  return typeof value === "string" && value !== "" ? value : null;
}
