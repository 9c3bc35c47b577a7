import type { StateBeforeBackgroundUpdate } from "@/host/settings/keys";
import { compareAppVersions } from "@/host/updates/manifest/version-order";
import { MINUTE_MS } from "@/shared/durations";
import { env } from "@/shared/env/host-env";
import type { Host } from "./create-host";

/** An installation starts the client again within this time. */
const LONGEST_UPDATE_MS = 5 * MINUTE_MS;

/** Shows what this start is for: nothing after a login or a background update, else the client. */
export async function openAtStart(host: Host): Promise<void> {
  const { platform, logger, settings, mainWindow, updateManager } = host;
  const openedAtLogin = platform.application.loginItem.wasOpenedAtLogin();
  const now = platform.clock.now();
  const background = readBackgroundUpdate(settings.getSetting("stateBeforeBackgroundUpdate"), now);
  // Whatever this start is for uses it up: the next one is another matter.
  settings.deleteSetting("stateBeforeBackgroundUpdate");
  const manual = updateManager.consumeCompletedManualUpdate();

  if (openedAtLogin && !manual) {
    logger.log.info("App started at login");
    if (background) checkBackgroundUpdate(host, background);
    platform.application.setDockIconVisible(false);
    mainWindow.blurClock.didBlur();
  } else if (background && !manual) {
    stayHiddenAfterUpdate(host, background);
  } else {
    openForUser(host, manual);
  }
}

function stayHiddenAfterUpdate(host: Host, before: StateBeforeBackgroundUpdate): void {
  const { platform, logger, mainWindow, activation } = host;
  const { log } = logger;
  const { dockWasVisible } = before;
  log.info("App started after background update");
  checkBackgroundUpdate(host, before);
  activation.suppressForAWhile();
  log.debug(dockWasVisible ? "Restoring dock visibility after background upgrade" : "Hiding dock");
  platform.application.setDockIconVisible(dockWasVisible);
  mainWindow.blurClock.didBlur();
}

/**
 * Undefined for a record that doesn't fit, or that is left of an update which was cut off: neither must keep the client
 * out of sight when its user opens it.
 */
function readBackgroundUpdate(
  record: Partial<StateBeforeBackgroundUpdate> | null | undefined,
  now: number,
): StateBeforeBackgroundUpdate | undefined {
  const { expectedVersion, dockWasVisible, mainWindowWasOpened = false, storedAt = now } = record ?? {};
  if (typeof expectedVersion !== "string" || typeof dockWasVisible !== "boolean") return undefined;
  if (now - storedAt > LONGEST_UPDATE_MS) return undefined;
  return { expectedVersion, dockWasVisible, mainWindowWasOpened };
}

function checkBackgroundUpdate(
  { updateManager }: Host,
  { expectedVersion }: StateBeforeBackgroundUpdate,
): void {
  const isMissing = expectedVersion !== env.VERSION && compareAppVersions(env.VERSION, expectedVersion);
  if (isMissing) updateManager.notifyBackgroundUpdateFailed(expectedVersion);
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
