/*
 * Connects the back and forward buttons and their shortcuts to the history that the store keeps
 * for each tab, not to the browser's own.
 */
import { useRouter } from "@tanstack/react-router";
import { HistoryButtons } from "@/client/shell/layout/history-buttons";
import { useHistoryShortcuts } from "@/client/shell/layout/use-history-shortcuts";
import { useCanGoBack, useCanGoForward, useTabStore } from "@/client/shell/tabs/store/use-tabs";

/** Back and forward through what the active tab has shown. */
export function TabHistoryNavigation() {
  const router = useRouter();
  const tabs = useTabStore();
  const canGoBack = useCanGoBack();
  const canGoForward = useCanGoForward();
  // Without a further step the store gives no address, and the window stays where it is.
  const show = (href: string | undefined) => {
    if (href !== undefined) void router.navigate({ href });
  };
  // The active tab is asked for at the press, so a switch just before it counts.
  const goBack = () => show(tabs.goBackInTab(tabs.getActiveTab().id));
  const goForward = () => show(tabs.goForwardInTab(tabs.getActiveTab().id));
  useHistoryShortcuts(goBack, goForward);
  return (
    <HistoryButtons canGoBack={canGoBack} canGoForward={canGoForward} onBack={goBack} onForward={goForward} />
  );
}
