import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import type { NativeWindow } from "@/host/platform/window";
import { MINUTE_MS } from "@/shared/durations";

/** A page that crashes more often than this in the period fails at its start, and would do so for ever. */
const RELOADS = 3;
const PERIOD_MS = MINUTE_MS;

/** Loads a page again whose process ended, whether anybody looks at it or not. */
export function installCrashRecovery(window: NativeWindow, clock: HostClock, log: Log): void {
  let reloadedAt: readonly number[] = [];
  let isGivenUp = false;

  window.page.on("gone", ({ reason }) => {
    const now = clock.now();
    reloadedAt = reloadedAt.filter((time) => now - time < PERIOD_MS);
    isGivenUp = reloadedAt.length >= RELOADS;
    if (isGivenUp) {
      log.error("App window keeps crashing, leaving it until it is shown again", { reason });
      return;
    }
    reloadedAt = [...reloadedAt, now];
    window.page.reload();
  });
  window.on("show", () => {
    if (!isGivenUp) return;
    isGivenUp = false;
    reloadedAt = [];
    window.page.reload();
  });
}
