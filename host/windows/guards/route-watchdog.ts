import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow } from "@/host/platform/window";

/** A cold start on a slow machine shows its first route well within this. */
const ROUTE_TIMEOUT_MS = 15_000;

/** Logs when an app window's page has loaded, yet shows nothing of the client. */
export function installRouteWatchdog(
  window: NativeWindow,
  { clock, network }: Pick<Platform, "clock" | "network">,
  bridge: HostBridge,
  log: Log,
): void {
  const { page } = window;
  let hasRendered = false;
  let stopTimer = () => {};

  function report(): void {
    const fields = { url: page.address(), timeoutMs: ROUTE_TIMEOUT_MS, isVisible: window.isVisible() };
    if (network.isOnline()) log.error("App window rendered no route after loading", fields);
    else log.warn("App window rendered no route after loading while offline", fields);
  }

  page.on("did-navigate", ({ isMainFrame, isSameDocument }) => {
    if (!isMainFrame || isSameDocument) return;
    stopTimer();
    hasRendered = false;
  });
  page.on("did-load", () => {
    stopTimer();
    if (!hasRendered) stopTimer = clock.after(ROUTE_TIMEOUT_MS, report);
  });
  const stopListening = bridge.listen("app-did-render-route", (_payload, sender) => {
    if (sender.window !== window) return;
    stopTimer();
    hasRendered = true;
  });
  window.on("closed", () => {
    stopTimer();
    stopListening();
  });
}
