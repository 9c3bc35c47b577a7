/*
 * Connects bridge channels to the main window, its theme and its locator. Overlay and zoom
 * messages act on the window that sent them, which needn't be the main one; the other channels
 * reach the main window's objects whoever asks.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import { windowButtonPosition } from "../app-window-options";
import type { MainWindow } from "./main-window";

/** What pages ask of the main window and of what the system draws around them. */
export function registerMainWindowChannels(bridge: HostBridge, mainWindow: MainWindow, log: Log): void {
  const { theme, locator } = mainWindow;
  bridge.listen("set-app-theme", (payload) => theme.setAppTheme(payload.theme));
  bridge.listen("set-dialog-overlay-active", ({ isActive }, { window }) =>
    theme.setDialogOverlayActive(window, isActive),
  );
  // The message carries no payload; the zoom factor is read from the sender's page when it
  // arrives.
  bridge.listen("page-zoom-changed", (_payload, { window }) =>
    window.setLook({ windowButtonPosition: windowButtonPosition(window.page.zoomFactor()) }),
  );
  bridge.handle("get-mission-control-locator-enabled", () => locator.getMissionControlLocatorUserEnabled());
  bridge.listen("set-mission-control-locator-enabled", ({ enabled }) =>
    locator.setMissionControlLocatorUserEnabled(enabled),
  );
  bridge.handle("capture-screenshot", async () => {
    try {
      return await mainWindow.captureScreenshot();
    } catch (error) {
      // Logged here and thrown on, so the handler still fails for the bridge instead of answering
      // with nothing.
      log.error("Failed to capture screenshot:", error);
      throw error;
    }
  });
}
