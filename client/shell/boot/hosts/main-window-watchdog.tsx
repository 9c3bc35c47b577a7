import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";

const CHECK_INTERVAL_MS = 5_000;
const BLOCKED_AFTER_MS = 3 * CHECK_INTERVAL_MS;

/** Leaves a trace in the log when the page was too busy to answer its user. */
export function MainWindowWatchdog() {
  useEffect(() => {
    let lastCheck = performance.now();
    const check = () => {
      const now = performance.now();
      const pauseMs = Math.round(now - lastCheck);
      lastCheck = now;
      // Hidden pages are slowed down by the browser.
      if (pauseMs > BLOCKED_AFTER_MS && document.visibilityState === "visible") {
        appBridge.logger.warn("Main window was blocked", { pauseMs });
      }
    };
    const restart = () => {
      lastCheck = performance.now();
    };
    const timer = setInterval(check, CHECK_INTERVAL_MS);
    document.addEventListener("visibilitychange", restart);
    return () => {
      clearInterval(timer);
      document.removeEventListener("visibilitychange", restart);
    };
  }, []);
  return null;
}
