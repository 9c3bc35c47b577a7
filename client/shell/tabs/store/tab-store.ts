import { atom, getDefaultStore } from "jotai";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { provideWindowTabs } from "@/client/core/navigation/window-tabs";
import { onSessionChange } from "@/client/core/session/session-change";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import type { GrabOffset, Tab, TabsState } from "@/shared/bridge/payloads/tabs";
import { createId } from "@/shared/identifiers";
import { readTab, readTabSets, readTabsState, type TabSets, writeTabSets } from "./stored-tabs";
import { currentHref, pushHref, replaceHref, stepTo, type TabHistory } from "./tab-history";
import {
  activeTabOf,
  createTab,
  defaultTabs,
  findTab,
  withoutTabs,
  withTab,
  withTabMoved,
  withTabOrder,
  withTabsClosed,
  withTabsReopened,
} from "./tabs-state";

// The tabs of this window. Whoever makes another tab active leads the router to its path afterwards; the route sync
// writes every further address of the router into the active tab.

/** Each window writes a key of its own, so that none overwrites another's tabs. */
const STORAGE_KEY = storageKey(appBridge.popoutWindowId);
const UNTITLED = "New Tab";

interface ChangeOptions {
  /** False for what may not last, such as the preview of a tab that is still being dragged. */
  readonly persist?: boolean;
}

const store = getDefaultStore();
let sets: TabSets;
let previewTabId: string | null = null;
/** How many tabs stand behind the active one that were opened from it. */
let openedBehind = 0;
/** What pages called themselves, by path. */
const titles = new Map<string, string>();

export const tabsAtom = atom<TabsState>(defaultTabs());
export const tabHistoriesAtom = atom<ReadonlyMap<string, TabHistory>>(new Map());
export const isDraggingTabAtom = atom(false);

loadTabsState();
provideWindowTabs({
  openInBackground: (path, title) => void openTabInBackground(path, titleOf(path, title)),
  openInNewWindow: (path, title) => openTabWindow(createTab(path, titleOf(path, title))),
});

// What a person closed, and where they were, is nobody else's to reopen. The open tabs wait for their return.
onSessionChange(() => {
  const forget = (state: TabsState): TabsState => ({ ...state, closedTabs: [] });
  sets = {
    ...sets,
    byUserId: new Map([...sets.byUserId].map(([userId, state]) => [userId, forget(state)])),
    unowned: sets.unowned && forget(sets.unowned),
  };
  titles.clear();
  store.set(tabHistoriesAtom, new Map());
  change(forget(current()));
});

/** Begins as a window that has just opened, with what is stored for it. */
export function loadTabsState(): void {
  const stored = readTabSets(getStorageItem({ key: STORAGE_KEY }));
  const owned = stored.activeUserId === null ? undefined : stored.byUserId.get(stored.activeUserId);
  // Without tabs of the person who used the window last, what it shows belongs to nobody.
  sets = owned ? stored : { ...stored, activeUserId: null };
  previewTabId = null;
  store.set(tabHistoriesAtom, new Map());
  store.set(tabsAtom, owned ?? stored.unowned ?? defaultTabs());
}

export function getTabs(): readonly Tab[] {
  return current().tabs;
}

export function getActiveTab(): Tab {
  return activeTabOf(current());
}

export function openNewTab(): Tab {
  const added = withTab(current(), createTab(), current().tabs.length);
  change({ ...added.state, activeTabId: added.tab.id });
  return added.tab;
}

/** The new tab stands behind the active one and those opened from it before. */
export function openTabInBackground(path: string, title?: string): Tab {
  const place = current().tabs.indexOf(getActiveTab()) + 1 + openedBehind;
  const added = withTab(current(), createTab(path, title), place);
  change(added.state);
  openedBehind += 1;
  return added.tab;
}

/** What the page of a path called itself when it was last seen. */
export function getTabTitle(path: string): string {
  return titles.get(path) ?? current().tabs.find((tab) => tab.path === path)?.title ?? UNTITLED;
}

/** Nothing for an id that names no tab. */
export function activateTab(id: string): Tab | undefined {
  const tab = findTab(current(), id);
  if (tab && id !== current().activeTabId) change({ ...current(), activeTabId: id });
  return tab;
}

/** The active tab afterwards. False when the tab is the window's only one, or none of its. */
export function closeTab(id: string): Tab | false {
  const next = withTabsClosed(current(), (tab) => tab.id === id);
  if (next === current()) return false;
  change(next);
  return getActiveTab();
}

export function closeOtherTabs(id: string): void {
  if (findTab(current(), id)) change(withTabsClosed(current(), (tab) => tab.id !== id));
}

export function closeTabsToRight(id: string): void {
  const { tabs } = current();
  const place = tabs.findIndex((tab) => tab.id === id);
  const right = new Set(place < 0 ? [] : tabs.slice(place + 1));
  change(withTabsClosed(current(), (tab) => right.has(tab)));
}

/** The tab that it made active, if one of those that came back was shown when they were closed. */
export function reopenClosedTab(): Tab | undefined {
  const { state, tab } = withTabsReopened(current());
  change(state);
  return tab;
}

export function reorderTabs(order: readonly Tab[]): void {
  change(withTabOrder(current(), order));
}

export function moveTab(id: string, index: number, options?: ChangeOptions): void {
  change(withTabMoved(current(), id, index), options);
}

interface InsertOptions extends ChangeOptions {
  readonly activate?: boolean;
}

/** Takes in a tab of another window; nothing if it can't be shown. The window may have to give it another id. */
export function insertTab(
  tab: Tab,
  index: number,
  { activate = false, ...options }: InsertOptions = {},
): Tab | undefined {
  const usable = readTab(tab);
  if (!usable) return undefined;
  const inserted = withTab(current(), usable, index);
  change(activate ? { ...inserted.state, activeTabId: inserted.tab.id } : inserted.state, options);
  return inserted.tab;
}

/** Nobody is offered it again, unlike a closed one. The window's only tab stays. */
export function removeTab(id: string): void {
  change(
    withoutTabs(current(), (tab) => tab.id === id),
    { persist: id !== previewTabId },
  );
}

/** The tab that a drag from another window holds over this one. It isn't stored before it is dropped here. */
export function setPreviewTabId(id: string | null): void {
  previewTabId = id;
}

export function getPreviewTabId(): string | null {
  return previewTabId;
}

export function commitPreviewTab(id: string): Tab | undefined {
  previewTabId = null;
  const tab = findTab(current(), id);
  if (!tab) return undefined;
  change({ ...current(), activeTabId: id });
  return tab;
}

export function adoptTab(tab: Tab): Tab | undefined {
  return insertTab(tab, current().tabs.length, { activate: true });
}

/** Takes over the tabs of a window that is gone; nothing when none of them can be shown. */
export function adoptTabs(state: TabsState): Tab | undefined {
  const usable = readTabsState(state);
  if (!usable) return undefined;
  store.set(tabHistoriesAtom, new Map());
  change(usable);
  return getActiveTab();
}

export function resetTabs(): void {
  store.set(tabHistoriesAtom, new Map());
  change(defaultTabs());
}

/** Lets a tab leave for another window. Answers the active tab afterwards; nothing when it has to stay. */
export function detachTab(id: string): Tab | undefined {
  const next = withoutTabs(current(), (tab) => tab.id === id);
  if (next === current()) return undefined;
  change(next);
  return getActiveTab();
}

/** Readies a popout window in which nothing but this tab stands. Answers the window's id. */
export function seedTabWindow(tab: Tab): string {
  const windowId = createId("window");
  const state = { tabs: [tab], activeTabId: tab.id, closedTabs: [] };
  const seed = withState({ byUserId: new Map(), unowned: undefined, activeUserId: sets.activeUserId }, state);
  setStorageItem({ key: storageKey(windowId), value: writeTabSets(seed) });
  return windowId;
}

/** Opens a window in which nothing but this tab stands, under the pointer as it was held. Rejects when none opens. */
export async function openTabWindow(
  tab: Tab,
  grabOffset: GrabOffset = { grabOffsetX: 0, grabOffsetY: 0 },
): Promise<void> {
  const windowId = seedTabWindow(tab);
  try {
    const payload = { tab, windowId, ...grabOffset };
    const opened = await appBridge.invoke("tab-window:open-window-for-tab", payload);
    if (opened?.reused) dropTabWindowSeed(windowId);
  } catch (error) {
    dropTabWindowSeed(windowId);
    throw error;
  }
}

/** Forgets the tabs of a popout window that didn't open, or that is gone for good. */
export function dropTabWindowSeed(windowId: string): void {
  setStorageItem({ key: storageKey(windowId), value: null });
}

export function setIsDraggingTab(isDragging: boolean): void {
  store.set(isDraggingTabAtom, isDragging);
}

/** The title of the page before goes with it. */
export function setTabPath(id: string, href: string): void {
  const tab = findTab(current(), id);
  if (!tab || tab.path === href) return;
  const isSamePage = pageOf(tab.path) === pageOf(href);
  const title = titles.get(href) ?? (isSamePage ? tab.title : undefined);
  replaceTab({ id, path: href, ...(title && { title }) });
}

/** Titles reach the storage with the next change: a page that loads names its tab anew. */
export function setTabTitle(id: string, title: string): void {
  const tab = findTab(current(), id);
  if (!tab) return;
  titles.set(tab.path, title);
  if (tab.title !== title) replaceTab({ ...tab, title }, { persist: false });
}

export function pushTabHistory(id: string, href: string): void {
  setHistory(id, pushHref(historyOf(id), href));
}

export function replaceTabHistory(id: string, href: string): void {
  setHistory(id, replaceHref(historyOf(id), href));
}

/** The address to show; nothing when the tab has shown none before. */
export function goBackInTab(id: string): string | undefined {
  return goInTab(id, -1);
}

export function goForwardInTab(id: string): string | undefined {
  return goInTab(id, 1);
}

/** Shows the tabs of the person who has signed in. Answers whether they had any, which the router then goes back to. */
export function switchTabsUser(userId: string): boolean {
  if (sets.activeUserId === userId) return true;
  // Tabs that were opened before anybody was known are the first comer's.
  const unowned = sets.activeUserId === null && sets.unowned ? current() : undefined;
  const known = sets.byUserId.get(userId) ?? unowned;
  if (sets.activeUserId !== null) sets = withState(sets, current());
  else if (known === unowned) sets = { ...sets, unowned: undefined };
  sets = { ...sets, activeUserId: userId };
  previewTabId = null;
  store.set(tabHistoriesAtom, new Map());
  change(known ?? defaultTabs());
  return known !== undefined;
}

/** The page's own name where it is known, else the one that a link to it gives. */
function titleOf(path: string, title: string | undefined): string | undefined {
  const known = getTabTitle(path);
  return known === UNTITLED ? title : known;
}

function current(): TabsState {
  return store.get(tabsAtom);
}

function change(next: TabsState, { persist = true }: ChangeOptions = {}): void {
  const before = current();
  if (next === before) return;
  if (next.activeTabId !== before.activeTabId) openedBehind = 0;
  store.set(tabsAtom, next);
  if (persist)
    setStorageItem({ key: STORAGE_KEY, value: writeTabSets(withState(sets, withoutPreview(next))) });
}

function replaceTab(tab: Tab, options?: ChangeOptions): void {
  const { tabs } = current();
  change({ ...current(), tabs: tabs.map((known) => (known.id === tab.id ? tab : known)) }, options);
}

/** A tab that hasn't been shown yet begins with its own path. */
function historyOf(id: string): TabHistory | undefined {
  const path = findTab(current(), id)?.path;
  return store.get(tabHistoriesAtom).get(id) ?? (path === undefined ? undefined : pushHref(undefined, path));
}

function setHistory(id: string, history: TabHistory): void {
  const histories = store.get(tabHistoriesAtom);
  if (histories.get(id) === history || !findTab(current(), id)) return;
  store.set(tabHistoriesAtom, new Map(histories).set(id, history));
}

function goInTab(id: string, step: -1 | 1): string | undefined {
  const history = stepTo(store.get(tabHistoriesAtom).get(id), step);
  if (!history) return undefined;
  setHistory(id, history);
  return currentHref(history);
}

function pageOf(path: string): string {
  return path.replace(/\?.*/, "");
}

/** Another window still owns what is only shown here for a moment. */
function withoutPreview(state: TabsState): TabsState {
  return previewTabId === null ? state : withoutTabs(state, ({ id }) => id === previewTabId);
}

function withState(known: TabSets, state: TabsState): TabSets {
  const { activeUserId, byUserId } = known;
  if (activeUserId === null) return { ...known, unowned: state };
  return { ...known, byUserId: new Map(byUserId).set(activeUserId, state) };
}

function storageKey(popoutWindowId: string | null): string {
  return popoutWindowId === null ? "tabs-state" : `tabs-state:${popoutWindowId}`;
}
