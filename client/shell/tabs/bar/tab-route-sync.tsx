import { type RegisteredRouter, useRouter } from "@tanstack/react-router";
import { getDefaultStore, useAtomValue } from "jotai";
import { useEffect, useRef } from "react";
import { useSession } from "@/client/core/session/session";
import { accountSwitchAtom, consumeAccountSwitchRoute } from "@/client/core/storage/account-switch";
import { pageTitleAtom } from "@/client/core/ui/use-page-title";
import { FORCE_UPGRADE_PATH } from "@/client/core/updates/force-upgrade-path";
import { pagePath } from "@/client/shell/tabs/page-path";
import type { TabStore } from "@/client/shell/tabs/store/tab-store";
import { useTabStore } from "@/client/shell/tabs/store/use-tabs";

declare module "@tanstack/react-router" {
  interface HistoryState {
    /** The window followed a link from outside to this page. Tabs that come back later don't lead away from it. */
    isOutsideLink?: boolean;
  }
}

/** Keeps the active tab and the router in step, and brings back the tabs of whoever signs in. Draws nothing. */
export function TabRouteSync() {
  const router = useRouter();
  const tabs = useTabStore();
  const userId = useSession().user?.id;
  const accountSwitch = useAtomValue(accountSwitchAtom);
  const isLeaving = accountSwitch?.reloading === true && accountSwitch.userId !== userId;
  const shownUserId = useRef<string>(undefined);

  useEffect(() => {
    if (!userId) shownUserId.current = undefined;
    if (!userId || isLeaving) return undefined;
    const endFollowing = [followRoute(router, tabs), followTitle(router, tabs)];
    if (shownUserId.current !== userId) showTabsOf(userId, router, tabs);
    shownUserId.current = userId;
    return () => {
      for (const end of endFollowing) end();
    };
  }, [router, tabs, userId, isLeaving]);

  return null;
}

/** Goes to the page of the person's active tab, unless the window was told to keep its own. */
function showTabsOf(userId: string, router: RegisteredRouter, tabs: TabStore): void {
  const hadTabs = tabs.switchTabsUser(userId);
  const keepsRoute = consumeAccountSwitchRoute(userId);
  const restoresTabs = getDefaultStore().get(accountSwitchAtom)?.restoreTabs !== false;
  const { id, path } = tabs.getActiveTab();
  const href = hrefOf(router.history.location);
  if (hadTabs && (keepsRoute || router.history.location.state.isOutsideLink)) {
    tabs.replaceTabHistory(id, path);
    tabs.pushTabHistory(id, href);
    tabs.setTabPath(id, href);
    return;
  }
  if (hadTabs && restoresTabs && path !== href) {
    void router.navigate({ href: path, replace: true });
    return;
  }
  if (!isPartOfTabs(href)) return;
  tabs.replaceTabHistory(id, href);
  tabs.setTabPath(id, href);
}

/** The next version would say, too, that it is too old. */
function isPartOfTabs(href: string): boolean {
  return pagePath(href) !== FORCE_UPGRADE_PATH;
}

/**
 * Writes where the window goes into the active tab. Whoever shows another tab makes it active first, so what the history
 * tells is never that of the tab before; what only draws the page would hear of it too late.
 */
function followRoute(router: RegisteredRouter, tabs: TabStore): () => void {
  return router.history.subscribe(({ location, action }) => {
    const { id } = tabs.getActiveTab();
    const href = hrefOf(location);
    if (!isPartOfTabs(href)) return;
    if (action.type === "REPLACE") tabs.replaceTabHistory(id, href);
    else tabs.pushTabHistory(id, href);
    tabs.setTabPath(id, href);
  });
}

/** Names the active tab as its page names itself. The page before may still be in view: its names aren't the tab's. */
function followTitle(router: RegisteredRouter, tabs: TabStore): () => void {
  const store = getDefaultStore();
  const nameTab = () => {
    const title = store.get(pageTitleAtom);
    const { id, path } = tabs.getActiveTab();
    const { status, matches } = router.state;
    const isInView = status === "idle" || pagePath(matches.at(-1)?.pathname) === pagePath(path);
    if (title !== null && isInView) tabs.setTabTitle(id, title);
  };
  nameTab();
  return store.sub(pageTitleAtom, nameTab);
}

function hrefOf({ pathname, search }: { readonly pathname: string; readonly search: string }): string {
  return pathname + search;
}
