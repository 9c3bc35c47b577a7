/*
 * Answers each update request as though nothing is on offer: background hooks stay silent, a
 * manual check and a forced upgrade each end in a message box, and an install request is only
 * logged.
 */
import type { Log } from "@/host/logging/log";
import type { Dialogs } from "@/host/platform/platform";
import type { HostParts } from "@/host/startup/host-parts";

/** Holds where no release is on offer: whoever asks for an update hears so. */
export function withoutUpdates(dialogs: Dialogs, log: Log): HostParts["updateManager"] {
  return {
    setUpAutoUpdates() {},
    consumeCompletedManualUpdate: () => null,
    notifyBackgroundUpdateFailed() {},
    async userFacingUpdatesCheck() {
      log.info("User is checking for updates");
      await dialogs.showMessage({ type: "info", message: "There are currently no updates available." });
    },
    async installDownloadedUpdate() {
      log.warn("Ignoring install request because no downloaded update is available");
    },
    async forceUpgrade() {
      log.warn("Force upgrade found no update for the current release channel");
      const message = "No update is available right now. Please try again later.";
      // Awaited, so the upgrade request stays pending until the message box settles, and its
      // failure reaches the caller.
      await dialogs.showMessage({ type: "error", message });
    },
  };
}
