import type { AnyRouter } from "@tanstack/react-router";
import { isSettingsPath, rememberLocationBeforeSettings } from "@/client/core/navigation/settings-area";

/**
 * Remembers the way back whichever link, command or address leads into the settings. Answers what ends it.
 */
export function watchSettingsEntry(router: AnyRouter): () => void {
  return router.subscribe("onBeforeNavigate", ({ fromLocation, toLocation }) => {
    if (fromLocation && isSettingsPath(toLocation.pathname)) rememberLocationBeforeSettings(fromLocation);
  });
}
