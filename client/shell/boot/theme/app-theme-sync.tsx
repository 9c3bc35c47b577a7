import { useEffect, useRef } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { setTheme, useTheme } from "@/client/core/theme/theme";
import type { ThemePreference } from "@/shared/bridge/channels";

/** Keeps the desktop client's main windows in one theme: tells the host of this window's choice and follows the others'. */
export function AppThemeSync() {
  const { value, isSystem } = useTheme();
  const choice = isSystem ? "system" : value;
  const heardChoice = useRef<ThemePreference>(undefined);

  useBridgeEvent("app-theme-preference-changed", ({ theme }) => {
    if (theme === choice) return;
    heardChoice.current = theme;
    setTheme(theme);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the host hears of the system's own changes too.
  useEffect(() => {
    const isFromHost = heardChoice.current === choice;
    heardChoice.current = undefined;
    // Two windows that report each other's quick changes back would chase each other for ever.
    if (!isFromHost) appBridge.send("set-app-theme", { theme: choice });
  }, [choice, value]);

  return null;
}
