/*
 * Gives components the `isOnline` value of one shared monitor and draws them anew when a reported
 * change alters it.
 */
import { useSyncExternalStore } from "react";
import { ConnectivityMonitor } from "./connectivity-monitor";

/** The window's one view of the network. */
const connectivity = new ConnectivityMonitor();

export function useOnlineStatus(): { readonly isOnline: boolean } {
  const isOnline = useSyncExternalStore(
    (onChange) => connectivity.subscribe(onChange),
    () => connectivity.isOnline,
  );
  return { isOnline };
}
