import type { Log } from "@/host/logging/log";
import { cancellable } from "@/host/platform/events";
import type { SquirrelPlatform } from "./squirrel-channel";

/**
 * Lets a macOS install end the client. Its quit would be kept back otherwise: windows hide instead of closing, and
 * the client goes on in the background. Those who listen for a quit still hear of it, just before the end. The answer
 * undoes all this, for an install that doesn't come about.
 */
export function stripQuitListenersForUpdate(
  { application, clock, updates, windows }: Omit<SquirrelPlatform, "system">,
  log: Log,
): () => void {
  log.info("Preparing macOS update install (stripping quit-blocking listeners)");
  const beforeQuit = application.takeListeners("before-quit");
  const willQuit = application.takeListeners("will-quit");
  const closing = windows.all().map((window) => ({ window, listeners: window.takeListeners("close") }));
  const counts = { beforeQuitListenerCount: beforeQuit.length, willQuitListenerCount: willQuit.length };
  log.info("macOS update install prep complete", {
    ...counts,
    totalWindowCount: closing.length,
    strippedWindowCount: closing.filter(({ listeners }) => listeners.length > 0).length,
    totalCloseListeners: closing.reduce((sum, { listeners }) => sum + listeners.length, 0),
  });

  const stopWaiting = updates.on("before-quit-for-update", () => {
    stopWaiting();
    log.info("Update quit notice arrived, replaying captured quit listeners before exiting", counts);
    const listeners = [...beforeQuit, ...willQuit];
    const startedAt = clock.now();
    let failed = 0;
    for (const listener of listeners) {
      try {
        // Nobody looks whether it was cancelled.
        listener(cancellable({}));
      } catch (error) {
        failed += 1;
        log.error("Failed to run captured quit listener during update install", error);
      }
    }
    log.info("Captured quit listeners replayed", {
      totalListeners: listeners.length,
      succeeded: listeners.length - failed,
      failed,
      durationMs: clock.now() - startedAt,
    });
    log.info("Exiting with code 0 to hand over to the installer");
    application.exit();
  });

  return () => {
    stopWaiting();
    for (const listener of beforeQuit) application.on("before-quit", listener);
    for (const listener of willQuit) application.on("will-quit", listener);
    for (const { window, listeners } of closing) {
      for (const listener of listeners) window.on("close", listener);
    }
  };
}
