import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";

/** Shows a secondary window in the theme that the host tells it. */
export function SecondaryWindowThemeSync() {
  useBridgeEvent("app-theme-changed", ({ theme }) => {
    document.documentElement.dataset.theme = theme;
  });
  return null;
}
