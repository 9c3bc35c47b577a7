import type { AnyRouter } from "@tanstack/react-router";
import { isSettingsPath, rememberLocationBeforeSettings } from "@/client/core/navigation/settings-area";

/**
 * Remembers the way back whichever link, command or address leads into the settings. Answers what ends it.
 */
export function watchSettingsEntry(router: AnyRouter): () => void {
  // Its page may still be loading: the router's own word for where somebody comes from is the page last shown.
  let current = router.latestLocation;
  return router.subscribe("onBeforeNavigate", ({ toLocation }) => {
    if (isSettingsPath(toLocation.pathname)) rememberLocationBeforeSettings(current);
    current = toLocation;
  });
}
