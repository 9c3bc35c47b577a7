/*
 * Draws back and forward buttons that move through the router's history, and gives the keyboard
 * shortcuts the same two functions. Whether each button can be used is read from the browser's
 * Navigation API, again at each change of its current entry.
 */
import { useRouter } from "@tanstack/react-router";
import { useSyncExternalStore } from "react";
import { HistoryButtons } from "./history-buttons";
import { useHistoryShortcuts } from "./use-history-shortcuts";

/** Back and forward through everything this window has shown. */
export function WindowHistoryNavigation() {
  const { history } = useRouter();
  const canGoBack = useSyncExternalStore(followEntries, () => window.navigation.canGoBack);
  const canGoForward = useSyncExternalStore(followEntries, () => window.navigation.canGoForward);
  const goBack = () => history.back();
  const goForward = () => history.forward();
  useHistoryShortcuts(goBack, goForward);
  return (
    <HistoryButtons canGoBack={canGoBack} canGoForward={canGoForward} onBack={goBack} onForward={goForward} />
  );
}

/**
 * Kept outside the component so that its identity stays the same: useSyncExternalStore subscribes
 * anew whenever it gets a different function.
 */
function followEntries(onChange: () => void): () => void {
  window.navigation.addEventListener("currententrychange", onChange);
  return () => window.navigation.removeEventListener("currententrychange", onChange);
}
