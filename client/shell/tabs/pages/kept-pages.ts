import type { RegisteredRouter } from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { onSessionChange } from "@/client/core/session/session-change";
import { afterPaint } from "@/client/core/ui/after-paint";
import type { PageView } from "@/client/core/ui/page-view";
import { pagePath } from "@/client/shell/tabs/page-path";
import type { TabStore } from "@/client/shell/tabs/store/tab-store";
import { createTabRouter, type Source, type TabRouter } from "./tab-router";

/** More pages would cost more memory than the way back to an old one is worth. */
const MAX_PAGES = 30;

export interface KeptPage extends TabRouter {
  /** Tells the page from others for as long as it is there. */
  readonly key: number;
  readonly view: PageView;
  /** Answers what ends the page for good, and with it what has outlasted its being out of sight. */
  readonly stay: () => () => void;
}

export interface ShownPages {
  /** In the order in which they were opened, which no switch changes: a page that moved would lose its place. */
  readonly pages: readonly KeptPage[];
  readonly shown: KeptPage;
  /** The page whose effects run: the one in view, once that is painted. */
  readonly awake: KeptPage;
}

/** The pages of the tabs that were looked at. One is in view, the others wait as they were left. */
export class KeptPages {
  readonly #router: RegisteredRouter;
  readonly #tabs: TabStore;
  readonly #listeners = new Set<() => void>();
  /** The pages by their tabs' ids, the one seen last at the end. */
  readonly #pages = new Map<string, KeptPage>();
  #shownTabId: string;
  #snapshot: ShownPages;
  #callOffWaking = () => {};
  #newestKey = 0;

  constructor(router: RegisteredRouter, tabs: TabStore) {
    this.#router = router;
    this.#tabs = tabs;
    this.#shownTabId = tabs.getActiveTab().id;
    const shown = this.#open(this.#shownTabId);
    this.#snapshot = { pages: [shown], shown, awake: shown };
  }

  readonly snapshot = (): ShownPages => this.#snapshot;

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  /** Follows tabs and router until it is told to end. */
  readonly start = (): (() => void) => {
    const ends = [
      getDefaultStore().sub(this.#tabs.tabsAtom, this.#followTabs),
      this.#router.subscribe("onResolved", this.#followRouter),
      this.#followMatches(),
      onSessionChange(this.#dropWaiting),
      () => this.#callOffWaking(),
    ];
    this.#followTabs();
    return () => {
      for (const end of ends) end();
    };
  };

  readonly #followTabs = (): void => {
    const tabs = this.#tabs.getTabs();
    const isOpen = (tabId: string) => tabs.some(({ id }) => id === tabId);
    const active = this.#tabs.getActiveTab().id;
    const shown = this.#snapshot.shown;
    if (active !== this.#shownTabId) {
      if (this.#pages.has(active)) {
        shown.hold();
        this.#show(active);
      } else if (isOpen(this.#shownTabId)) {
        // It stays in view until the router has the other tab's page.
        shown.hold();
      } else {
        // The window goes on from the page of a tab that is gone, as it does within a tab.
        this.#pages.delete(this.#shownTabId);
        this.#pages.set(active, shown);
        this.#shownTabId = active;
      }
    }
    for (const tabId of this.#pages.keys()) {
      if (tabId !== this.#shownTabId && !isOpen(tabId)) this.#pages.delete(tabId);
    }
    this.#publish();
  };

  readonly #followRouter = (): void => {
    const active = this.#tabs.getActiveTab().id;
    if (active !== this.#shownTabId) {
      this.#open(active);
      this.#show(active);
    }
    this.#snapshot.shown.follow();
    this.#publish();
  };

  /** What somebody had open is nothing for whoever sits there next. */
  readonly #dropWaiting = (): void => this.#drop(() => true);

  #drop(isDropped: (waiting: KeptPage) => boolean): void {
    for (const [tabId, page] of this.#pages) {
      if (tabId !== this.#shownTabId && isDropped(page)) this.#pages.delete(tabId);
    }
    this.#publish();
  }

  /** A tab seen for the first time is in view as soon as the router has anything to show for it. */
  #followMatches(): () => void {
    const router = this.#router;
    const matches = router.stores.matches as unknown as Source<readonly { readonly pathname: string }[]>;
    const { unsubscribe } = matches.subscribe(() => {
      const isOfLocation =
        pagePath(matches.get().at(-1)?.pathname) === pagePath(router.latestLocation.pathname);
      if (this.#tabs.getActiveTab().id !== this.#shownTabId && isOfLocation) this.#followRouter();
    });
    return unsubscribe;
  }

  #open(tabId: string): KeptPage {
    this.#newestKey += 1;
    const ends = new Set<() => void>();
    let isGone = false;
    const page: KeptPage = {
      ...createTabRouter(this.#router),
      key: this.#newestKey,
      view: {
        isInView: () => page === this.#snapshot.shown || page === this.#snapshot.awake,
        onGone: (callback) => {
          // The views inside a page end after the page does.
          if (isGone) callback();
          else ends.add(callback);
          return () => ends.delete(callback);
        },
        giveUp: () => this.#drop((waiting) => waiting === page),
      },
      stay: () => {
        isGone = false;
        return () => {
          isGone = true;
          for (const end of ends) end();
          ends.clear();
        };
      },
    };
    this.#pages.set(tabId, page);
    return page;
  }

  #show(tabId: string): void {
    const page = this.#pages.get(tabId);
    if (!page) return;
    this.#shownTabId = tabId;
    this.#pages.delete(tabId);
    this.#pages.set(tabId, page);
    const [oldest] = this.#pages.keys();
    if (this.#pages.size > MAX_PAGES && oldest) this.#pages.delete(oldest);
    this.#publish();
  }

  #publish(): void {
    const before = this.#snapshot;
    const shown = this.#pages.get(this.#shownTabId) ?? before.shown;
    const wasWaiting = shown !== before.awake && before.pages.includes(shown);
    if (!wasWaiting) this.#wake();
    else if (shown !== before.shown) {
      // It is back in view before anything else is done.
      this.#callOffWaking();
      this.#callOffWaking = afterPaint(() => this.#wake());
      this.#tell({ ...before, shown });
    }
  }

  #wake(): void {
    const pages = [...this.#pages.values()].sort((a, b) => a.key - b.key);
    const shown = this.#pages.get(this.#shownTabId) ?? this.#snapshot.shown;
    this.#tell({ pages, shown, awake: shown });
  }

  #tell(next: ShownPages): void {
    const before = this.#snapshot;
    const isSame =
      next.shown === before.shown &&
      next.awake === before.awake &&
      next.pages.length === before.pages.length &&
      next.pages.every((page, place) => page === before.pages[place]);
    if (isSame) return;
    this.#snapshot = next;
    for (const listener of this.#listeners) listener();
  }
}
