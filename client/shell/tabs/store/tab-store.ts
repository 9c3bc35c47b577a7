import { atom, getDefaultStore } from "jotai";
import { onSessionChange } from "@/client/core/session/session-change";
import type * as pageStorage from "@/client/core/storage/page-storage";
import type { AppBridge } from "@/shared/bridge/bridge";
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

const UNTITLED = "New Tab";

type TabStorage = Pick<typeof pageStorage, "getStorageItem" | "setStorageItem">;
type TabBridge = Pick<AppBridge, "popoutWindowId" | "invoke">;

interface ChangeOptions {
  /** False for what may not last, such as the preview of a tab that is still being dragged. */
  readonly persist?: boolean;
}

interface InsertOptions extends ChangeOptions {
  readonly activate?: boolean;
}

/** The tabs of a window that has just opened, with what is stored for it. They last as long as the window does. */
export function createTabStore(storage: TabStorage, bridge: TabBridge): TabStore {
  const tabs = new TabStore(storage, bridge);
  onSessionChange(() => tabs.forgetPast());
  return tabs;
}

/**
 * The tabs of this window. Whoever makes another tab active leads the router to its path afterwards; the route sync
 * writes every further address of the router into the active tab.
 */
export class TabStore {
  readonly tabsAtom = atom<TabsState>(defaultTabs());
  readonly historiesAtom = atom<ReadonlyMap<string, TabHistory>>(new Map());
  readonly isDraggingAtom = atom(false);

  readonly #atoms = getDefaultStore();
  readonly #storage: TabStorage;
  readonly #bridge: TabBridge;
  /** Each window writes a key of its own, so that none overwrites another's tabs. */
  readonly #key: string;
  #sets: TabSets;
  #previewTabId: string | null = null;
  /** How many tabs stand behind the active one that were opened from it. */
  #openedBehind = 0;
  /** What pages called themselves, by path. */
  readonly #titles = new Map<string, string>();

  constructor(storage: TabStorage, bridge: TabBridge) {
    this.#storage = storage;
    this.#bridge = bridge;
    this.#key = storageKey(bridge.popoutWindowId);
    const stored = readTabSets(storage.getStorageItem({ key: this.#key }));
    const owned = stored.activeUserId === null ? undefined : stored.byUserId.get(stored.activeUserId);
    // Without tabs of the person who used the window last, what it shows belongs to nobody.
    this.#sets = owned ? stored : { ...stored, activeUserId: null };
    this.#atoms.set(this.tabsAtom, owned ?? stored.unowned ?? defaultTabs());
  }

  getTabs(): readonly Tab[] {
    return this.#current().tabs;
  }

  getActiveTab(): Tab {
    return activeTabOf(this.#current());
  }

  openNewTab(): Tab {
    const added = withTab(this.#current(), createTab(), this.#current().tabs.length);
    this.#change({ ...added.state, activeTabId: added.tab.id });
    return added.tab;
  }

  /** The new tab stands behind the active one and those opened from it before. */
  openTabInBackground(path: string, linkTitle?: string): Tab {
    const place = this.#current().tabs.indexOf(this.getActiveTab()) + 1 + this.#openedBehind;
    const added = withTab(this.#current(), this.#tabOf(path, linkTitle), place);
    this.#change(added.state);
    this.#openedBehind += 1;
    return added.tab;
  }

  /** What the page of a path called itself when it was last seen. */
  getTabTitle(path: string): string {
    return this.#titles.get(path) ?? this.#current().tabs.find((tab) => tab.path === path)?.title ?? UNTITLED;
  }

  /** Nothing for an id that names no tab. */
  activateTab(id: string): Tab | undefined {
    const tab = findTab(this.#current(), id);
    if (tab && id !== this.#current().activeTabId) this.#change({ ...this.#current(), activeTabId: id });
    return tab;
  }

  /** The active tab afterwards. False when the tab is the window's only one, or none of its. */
  closeTab(id: string): Tab | false {
    const next = withTabsClosed(this.#current(), (tab) => tab.id === id);
    if (next === this.#current()) return false;
    this.#change(next);
    return this.getActiveTab();
  }

  closeOtherTabs(id: string): void {
    if (findTab(this.#current(), id)) this.#change(withTabsClosed(this.#current(), (tab) => tab.id !== id));
  }

  closeTabsToRight(id: string): void {
    const { tabs } = this.#current();
    const place = tabs.findIndex((tab) => tab.id === id);
    const right = new Set(place < 0 ? [] : tabs.slice(place + 1));
    this.#change(withTabsClosed(this.#current(), (tab) => right.has(tab)));
  }

  /** The tab that it made active, if one of those that came back was shown when they were closed. */
  reopenClosedTab(): Tab | undefined {
    const { state, tab } = withTabsReopened(this.#current());
    this.#change(state);
    return tab;
  }

  reorderTabs(order: readonly Tab[]): void {
    this.#change(withTabOrder(this.#current(), order));
  }

  moveTab(id: string, index: number, options?: ChangeOptions): void {
    this.#change(withTabMoved(this.#current(), id, index), options);
  }

  /** Takes in a tab of another window; nothing if it can't be shown. The window may have to give it another id. */
  insertTab(tab: Tab, index: number, { activate = false, ...options }: InsertOptions = {}): Tab | undefined {
    const usable = readTab(tab);
    if (!usable) return undefined;
    const inserted = withTab(this.#current(), usable, index);
    this.#change(activate ? { ...inserted.state, activeTabId: inserted.tab.id } : inserted.state, options);
    return inserted.tab;
  }

  /** Nobody is offered it again, unlike a closed one. The window's only tab stays. */
  removeTab(id: string): void {
    this.#change(
      withoutTabs(this.#current(), (tab) => tab.id === id),
      { persist: id !== this.#previewTabId },
    );
  }

  /** The tab that a drag from another window holds over this one. It isn't stored before it is dropped here. */
  setPreviewTabId(id: string | null): void {
    this.#previewTabId = id;
  }

  getPreviewTabId(): string | null {
    return this.#previewTabId;
  }

  commitPreviewTab(id: string): Tab | undefined {
    this.#previewTabId = null;
    const tab = findTab(this.#current(), id);
    if (!tab) return undefined;
    this.#change({ ...this.#current(), activeTabId: id });
    return tab;
  }

  adoptTab(tab: Tab): Tab | undefined {
    return this.insertTab(tab, this.#current().tabs.length, { activate: true });
  }

  /** Takes over the tabs of a window that is gone; nothing when none of them can be shown. */
  adoptTabs(state: TabsState): Tab | undefined {
    const usable = readTabsState(state);
    if (!usable) return undefined;
    this.#atoms.set(this.historiesAtom, new Map());
    this.#change(usable);
    return this.getActiveTab();
  }

  resetTabs(): void {
    this.#atoms.set(this.historiesAtom, new Map());
    this.#change(defaultTabs());
  }

  /** Lets a tab leave for another window. Answers the active tab afterwards; nothing when it has to stay. */
  detachTab(id: string): Tab | undefined {
    const next = withoutTabs(this.#current(), (tab) => tab.id === id);
    if (next === this.#current()) return undefined;
    this.#change(next);
    return this.getActiveTab();
  }

  /** Readies a popout window in which nothing but this tab stands. Answers the window's id. */
  seedTabWindow(tab: Tab): string {
    const windowId = createId("window");
    const state = { tabs: [tab], activeTabId: tab.id, closedTabs: [] };
    const seed = withState(
      { byUserId: new Map(), unowned: undefined, activeUserId: this.#sets.activeUserId },
      state,
    );
    this.#storage.setStorageItem({ key: storageKey(windowId), value: writeTabSets(seed) });
    return windowId;
  }

  /** Opens a window in which nothing but this tab stands, under the pointer as it was held. Rejects when none opens. */
  async openTabWindow(tab: Tab, grabOffset: GrabOffset = { grabOffsetX: 0, grabOffsetY: 0 }): Promise<void> {
    const windowId = this.seedTabWindow(tab);
    try {
      const payload = { tab, windowId, ...grabOffset };
      const opened = await this.#bridge.invoke("tab-window:open-window-for-tab", payload);
      if (opened?.reused) this.dropTabWindowSeed(windowId);
    } catch (error) {
      this.dropTabWindowSeed(windowId);
      throw error;
    }
  }

  /** Opens a window in which nothing but this page stands. Rejects when none opens. */
  openPageWindow(path: string, linkTitle?: string): Promise<void> {
    return this.openTabWindow(this.#tabOf(path, linkTitle));
  }

  /** Forgets the tabs of a popout window that didn't open, or that is gone for good. */
  dropTabWindowSeed(windowId: string): void {
    this.#storage.setStorageItem({ key: storageKey(windowId), value: null });
  }

  setIsDraggingTab(isDragging: boolean): void {
    this.#atoms.set(this.isDraggingAtom, isDragging);
  }

  /** The title of the page before goes with it. */
  setTabPath(id: string, href: string): void {
    const tab = findTab(this.#current(), id);
    if (!tab || tab.path === href) return;
    const isSamePage = pageOf(tab.path) === pageOf(href);
    const title = this.#titles.get(href) ?? (isSamePage ? tab.title : undefined);
    this.#replaceTab({ id, path: href, ...(title && { title }) });
  }

  /** Titles reach the storage with the next change: a page that loads names its tab anew. */
  setTabTitle(id: string, title: string): void {
    const tab = findTab(this.#current(), id);
    if (!tab) return;
    this.#titles.set(tab.path, title);
    if (tab.title !== title) this.#replaceTab({ ...tab, title }, { persist: false });
  }

  pushTabHistory(id: string, href: string): void {
    this.#setHistory(id, pushHref(this.#historyOf(id), href));
  }

  replaceTabHistory(id: string, href: string): void {
    this.#setHistory(id, replaceHref(this.#historyOf(id), href));
  }

  /** The address to show; nothing when the tab has shown none before. */
  goBackInTab(id: string): string | undefined {
    return this.#goInTab(id, -1);
  }

  goForwardInTab(id: string): string | undefined {
    return this.#goInTab(id, 1);
  }

  /** Shows the tabs of the person who has signed in. Answers whether they had any, which the router then goes back to. */
  switchTabsUser(userId: string): boolean {
    if (this.#sets.activeUserId === userId) return true;
    // Tabs that were opened before anybody was known are the first comer's.
    const unowned = this.#sets.activeUserId === null && this.#sets.unowned ? this.#current() : undefined;
    const known = this.#sets.byUserId.get(userId) ?? unowned;
    if (this.#sets.activeUserId !== null) this.#sets = withState(this.#sets, this.#current());
    else if (known === unowned) this.#sets = { ...this.#sets, unowned: undefined };
    this.#sets = { ...this.#sets, activeUserId: userId };
    this.#previewTabId = null;
    this.#atoms.set(this.historiesAtom, new Map());
    this.#change(known ?? defaultTabs());
    return known !== undefined;
  }

  /** What a person closed, and where they were, is nobody else's to reopen. The open tabs wait for their return. */
  forgetPast(): void {
    const forget = (state: TabsState): TabsState => ({ ...state, closedTabs: [] });
    const { byUserId, unowned } = this.#sets;
    this.#sets = {
      ...this.#sets,
      byUserId: new Map([...byUserId].map(([userId, state]) => [userId, forget(state)])),
      unowned: unowned && forget(unowned),
    };
    this.#titles.clear();
    this.#atoms.set(this.historiesAtom, new Map());
    this.#change(forget(this.#current()));
  }

  /** A new tab with the page's own name where it is known, else with the one that a link to it gives. */
  #tabOf(path: string, linkTitle: string | undefined): Tab {
    const known = this.getTabTitle(path);
    return createTab(path, known === UNTITLED ? linkTitle : known);
  }

  #current(): TabsState {
    return this.#atoms.get(this.tabsAtom);
  }

  #change(next: TabsState, { persist = true }: ChangeOptions = {}): void {
    const before = this.#current();
    if (next === before) return;
    if (next.activeTabId !== before.activeTabId) this.#openedBehind = 0;
    this.#atoms.set(this.tabsAtom, next);
    if (persist)
      this.#storage.setStorageItem({
        key: this.#key,
        value: writeTabSets(withState(this.#sets, this.#withoutPreview(next))),
      });
  }

  #replaceTab(tab: Tab, options?: ChangeOptions): void {
    const { tabs } = this.#current();
    this.#change(
      { ...this.#current(), tabs: tabs.map((known) => (known.id === tab.id ? tab : known)) },
      options,
    );
  }

  /** A tab that hasn't been shown yet begins with its own path. */
  #historyOf(id: string): TabHistory | undefined {
    const path = findTab(this.#current(), id)?.path;
    return (
      this.#atoms.get(this.historiesAtom).get(id) ??
      (path === undefined ? undefined : pushHref(undefined, path))
    );
  }

  #setHistory(id: string, history: TabHistory): void {
    const histories = this.#atoms.get(this.historiesAtom);
    if (histories.get(id) === history || !findTab(this.#current(), id)) return;
    this.#atoms.set(this.historiesAtom, new Map(histories).set(id, history));
  }

  #goInTab(id: string, step: -1 | 1): string | undefined {
    const history = stepTo(this.#atoms.get(this.historiesAtom).get(id), step);
    if (!history) return undefined;
    this.#setHistory(id, history);
    return currentHref(history);
  }

  /** Another window still owns what is only shown here for a moment. */
  #withoutPreview(state: TabsState): TabsState {
    return this.#previewTabId === null ? state : withoutTabs(state, ({ id }) => id === this.#previewTabId);
  }
}

function pageOf(path: string): string {
  return path.replace(/\?.*/, "");
}

function withState(known: TabSets, state: TabsState): TabSets {
  const { activeUserId, byUserId } = known;
  if (activeUserId === null) return { ...known, unowned: state };
  return { ...known, byUserId: new Map(byUserId).set(activeUserId, state) };
}

function storageKey(popoutWindowId: string | null): string {
  return popoutWindowId === null ? "tabs-state" : `tabs-state:${popoutWindowId}`;
}
