import { useRouter } from "@tanstack/react-router";
import { useEffect } from "react";
import { prepareDocument } from "@/client/canvas/page/prepare-document";
import { appBridge } from "@/client/core/bridge/app-bridge";

/** A window that waits hidden draws nothing, and hears only after seconds that it is idle. */
const LONGEST_WAIT_MS = 300;

/** Most tabs that windows hand each other show a canvas. A tab window loads that page's code ahead, when it has nothing else to do. */
export function useReadyForTabs(): void {
  const router = useRouter();
  useEffect(() => {
    if (appBridge.popoutWindowId === null) return undefined;
    const loadAhead = () => {
      // A failure counts when a tab comes.
      Promise.all([router.loadRouteChunk(router.routesById["/m/$canvasId"]), prepareDocument()]).catch(
        () => {},
      );
    };
    const request = requestIdleCallback(loadAhead, { timeout: LONGEST_WAIT_MS });
    return () => cancelIdleCallback(request);
  }, [router]);
}
