import type { RouterHistory } from "@tanstack/react-router";
import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";

interface SecondaryWindowNavigationListenerProps {
  /** Of the window's own router. */
  readonly history: RouterHistory;
  readonly windowType: "notification" | "transcription" | "global-ask";
}

/** Opens in the main window what is followed in a window that has one page only. */
export function SecondaryWindowNavigationListener({
  history,
  windowType,
}: SecondaryWindowNavigationListenerProps) {
  useEffect(
    () =>
      history.subscribe(({ location: { pathname, href } }) => {
        if (pathname === "/") return;
        appBridge.logger.info(`Navigation intercepted in ${windowType} window: ${href}`);
        // In a browser there is no main window: another tab takes its place.
        if (!appBridge.send(`${windowType}-window:navigate`, { href }))
          window.open(href, "_blank", "noopener");
        history.push("/");
      }),
    [history, windowType],
  );
  return null;
}
