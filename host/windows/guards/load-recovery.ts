import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import type { NativeWindow } from "@/host/platform/window";
import { decodeMessage, type PageToHost } from "@/shared/bridge/wire";

/** A service that starts anew is back soon. One that stays away isn't asked all the time. */
const FIRST_WAIT_MS = 2000;
const LONGEST_WAIT_MS = 30_000;

/**
 * Loads the client's page again for as long as something else stands in its place: nothing, the error page of a service
 * that was just starting, or a page whose scripts didn't come. Nobody can reload a window that is out of sight.
 */
export function installLoadRecovery(window: NativeWindow, clock: HostClock, log: Log): void {
  const { page } = window;
  let isClientThere = false;
  let waitMs = FIRST_WAIT_MS;
  let cancel = () => {};

  function loadAgainLater(reason: string): void {
    cancel();
    log.warn("Page of the client didn't load, trying again", { reason, waitMs });
    cancel = clock.after(waitMs, () => {
      waitMs = Math.min(waitMs * 2, LONGEST_WAIT_MS);
      page.load(page.address());
    });
  }

  page.on("did-navigate", ({ isMainFrame, isSameDocument }) => {
    if (!isMainFrame || isSameDocument) return;
    cancel();
    isClientThere = false;
  });
  page.on("message", ({ text, isMainFrame }) => {
    // Each of the client's pages begins by asking the host who is signed in. What else stands there asks nothing.
    if (isClientThere || !isMainFrame || decodeMessage<PageToHost>(text).kind !== "request") return;
    cancel();
    isClientThere = true;
    waitMs = FIRST_WAIT_MS;
  });
  page.on("did-load", () => {
    if (!isClientThere) loadAgainLater("Its scripts didn't run");
  });
  page.on("load-failed", ({ code, description }) => loadAgainLater(`${code} - ${description}`));
  window.on("closed", () => cancel());
}
