/*
 * Adds a context menu to a tab, for copying its link, closing tabs and reopening closed ones. The
 * entries act on the tab that was clicked, which need not be the active one. After a closing, the
 * store's active tab is compared with the one from before, and the window moves only if they
 * differ.
 */
import type { ReactNode } from "react";
import { webAddress } from "@/client/core/links/link-address";
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { ContextMenuItem, ContextMenuSeparator } from "@/client/kit/menus/context-menu-items";
import { useTabStore, useTabs } from "@/client/shell/tabs/store/use-tabs";
import type { Tab } from "@/shared/bridge/payloads/tabs";
import { env } from "@/shared/env/page-env";
import { useHasClosedTabs, useReopenClosedTab } from "./use-reopen-closed-tab";
import { useShowTab } from "./use-show-tab";

interface TabContextMenuProps {
  readonly tab: Tab;
  /** The tab, from which a secondary click opens the menu. */
  readonly children: ReactNode;
}

/**
 * The trigger has "contents" as its display, so it makes no box of its own and the tab is still
 * laid out directly by the strip.
 */
export function TabContextMenu({ tab, children }: TabContextMenuProps) {
  return (
    <ContextMenu>
      <ContextMenuTrigger className="contents">{children}</ContextMenuTrigger>
      <ContextMenuContent className="min-w-52">
        <TabMenuItems tab={tab} />
      </ContextMenuContent>
    </ContextMenu>
  );
}

function TabMenuItems({ tab }: Pick<TabContextMenuProps, "tab">) {
  const tabs = useTabs();
  const store = useTabStore();
  const hasClosedTabs = useHasClosedTabs();
  const reopenClosedTab = useReopenClosedTab();
  const showTab = useShowTab();
  const [copy] = useCopyToClipboard();

  const copyLink = async () => {
    // The tab holds a path within the app, so it is joined with the web address first to make a
    // link that works outside the window. Copying can fail, and its result decides which toast
    // appears.
    const isCopied = await copy(webAddress(tab.path, env.KORVEL_WEB_BASE_URL));
    if (isCopied) toastInfo("Link copied");
    else showErrorToast("The link could not be copied");
  };
  /** Closes tabs, and goes on to the tab that is active then if it is another. */
  const close = (closeTabs: () => void) => {
    // Has to be read before anything closes, as the store changes its active tab on the way. If
    // Library is active and the others are closed from the menu of Apps, this is Library and the
    // later one is Apps, so Apps is shown. If only tabs in the background go, both are the same
    // and the page stays.
    const before = store.getActiveTab();
    closeTabs();
    const after = store.getActiveTab();
    if (after.id !== before.id) showTab(after);
  };

  // The last tab can't be closed, and with no others the second entry would have nothing to do.
  // Closing to the right has a check of its own, which holds for the last tab in the row and so
  // for a single one too.
  const isAlone = tabs.length === 1;
  return (
    <>
      <ContextMenuItem analyticsId="copy-tab-link" analyticsCategory="tabs" onClick={() => void copyLink()}>
        Copy link
      </ContextMenuItem>
      <ContextMenuSeparator />
      <ContextMenuItem
        analyticsId="close-tab"
        analyticsCategory="tabs"
        keyboardBinding={KEYBOARD_SHORTCUTS.closeTab}
        disabled={isAlone}
        onClick={() => close(() => store.closeTab(tab.id))}
      >
        Close
      </ContextMenuItem>
      <ContextMenuSeparator />
      <ContextMenuItem
        analyticsId="close-other-tabs"
        analyticsCategory="tabs"
        keyboardBinding={KEYBOARD_SHORTCUTS.closeOtherTabs}
        disabled={isAlone}
        onClick={() => close(() => store.closeOtherTabs(tab.id))}
      >
        Close others
      </ContextMenuItem>
      <ContextMenuItem
        analyticsId="close-tabs-to-right"
        analyticsCategory="tabs"
        disabled={tabs.at(-1)?.id === tab.id}
        onClick={() => close(() => store.closeTabsToRight(tab.id))}
      >
        Close tabs to the right
      </ContextMenuItem>
      <ContextMenuSeparator />
      <ContextMenuItem
        analyticsId="reopen-closed-tab"
        analyticsCategory="tabs"
        keyboardBinding={KEYBOARD_SHORTCUTS.reopenTab}
        disabled={!hasClosedTabs}
        onClick={reopenClosedTab}
      >
        Reopen closed tab
      </ContextMenuItem>
    </>
  );
}
