import type { StateBeforeBackgroundUpdate } from "@/host/settings/keys";
import { compareAppVersions } from "@/host/updates/version-order";
import { env } from "@/shared/env/host-env";
import type { Host } from "./create-host";

/** Shows what this start is for: nothing after a login or a background update, else the client. */
export async function openAtStart(host: Host): Promise<void> {
  const { platform, parts, logger, settings, mainWindow } = host;
  const openedAtLogin = platform.application.loginItem.wasOpenedAtLogin();
  const background = settings.getSetting("stateBeforeBackgroundUpdate");
  const manual = parts.updateManager.consumeCompletedManualUpdate();
  if (manual && background) settings.deleteSetting("stateBeforeBackgroundUpdate");

  if (openedAtLogin && !manual) {
    logger.log.info("App started at login");
    platform.application.setDockIconVisible(false);
    mainWindow.blurClock.didBlur();
  } else if (background && !manual) {
    stayHiddenAfterUpdate(host, background);
  } else {
    openForUser(host, manual);
  }
}

function stayHiddenAfterUpdate(host: Host, before: StateBeforeBackgroundUpdate): void {
  const { platform, parts, logger, settings, mainWindow, activation } = host;
  const { log } = logger;
  const { expectedVersion, dockWasVisible } = before;
  log.info("App started after background update");
  settings.deleteSetting("stateBeforeBackgroundUpdate");
  if (
    expectedVersion &&
    expectedVersion !== env.VERSION &&
    compareAppVersions(env.VERSION, expectedVersion)
  ) {
    parts.updateManager.notifyBackgroundUpdateFailed(expectedVersion);
  }
  activation.suppressForAWhile();
  log.debug(dockWasVisible ? "Restoring dock visibility after background upgrade" : "Hiding dock");
  platform.application.setDockIconVisible(dockWasVisible);
  mainWindow.blurClock.didBlur();
}

function openForUser(host: Host, manualUpdate: { version: string } | null): void {
  const { platform, logger, mainWindow, popoutWindows, bridge } = host;
  const { log } = logger;
  log.info(manualUpdate ? "App started after manual update" : "App started from user open");
  const standIns = popoutWindows.standInForPrimary()
    ? popoutWindows.restorePopoutWindows({ insteadOfPrimary: true })
    : [];
  if (standIns.length > 0) mainWindow.blurClock.didBlur();
  else void mainWindow.show();
  if (!manualUpdate) {
    if (standIns.length === 0) mainWindow.focus();
    return;
  }
  if (standIns.length === 0) mainWindow.forceFocus();
  log.info("Activating app after manual update");
  if (standIns.length > 0) platform.application.focus({ steal: true });
  const window = standIns.at(-1) ?? mainWindow.getWindow();
  // The page shows a toast, so it must be there to hear of it.
  if (window) bridge.sendToWindowWhenReady(window, "manual-update-completed", manualUpdate);
}
