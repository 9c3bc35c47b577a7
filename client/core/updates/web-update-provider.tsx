/*
 * Asks for the served release at once, at an interval and whenever the window gains focus, comes
 * online, becomes visible or changes its channel, then writes the result to the shared atom.
 * Checks run neither in the desktop app nor on the forced-upgrade page; leaving the checking state
 * resets the atom. It renders nothing.
 */
import { useLocation } from "@tanstack/react-router";
import { useSetAtom } from "jotai";
import { useEffect, useState } from "react";
import { useAppEvent } from "@/client/core/api/app-events";
import { isDesktopApp } from "@/client/core/device/device";
import { env } from "@/shared/env/page-env";
import { FORCE_UPGRADE_PATH } from "./force-upgrade-path";
import { isReleaseCandidateSelected, RELEASE_CHANNEL_CHANGED_EVENT } from "./served-channel";
import { SERVED_RELEASE_FRESH_MS, ServedReleaseChecker } from "./served-release-checker";
import { NO_WEB_UPDATE, webUpdateAtom } from "./web-update";

/** Learns in a browser when the service hands out another build than this page's. Stands once in a window. */
export function WebUpdateProvider() {
  // The initializer makes one checker per mount, which the effect's later runs share.
  const [checker] = useState(() => new ServedReleaseChecker(env.VERSION));
  const setWebUpdate = useSetAtom(webUpdateAtom);
  // That page asks for the reload itself.
  const isForced = useLocation({ select: ({ pathname }) => pathname === FORCE_UPGRADE_PATH });
  const isChecking = !isDesktopApp() && !isForced;

  useEffect(() => {
    if (!isChecking) return undefined;
    let isCurrent = true;
    const check = async () => {
      // Remembered before the wait: if the choice changes meanwhile, the answer belongs to the old
      // channel and is dropped below.
      const channel = isReleaseCandidateSelected();
      // Without an answer the page goes by what it knew.
      const release = await checker.getServedRelease().catch(() => null);
      if (!release || !isCurrent || channel !== isReleaseCandidateSelected()) return;
      setWebUpdate({
        availableVersion: release.version === env.VERSION ? null : release.version,
        isReleaseCandidate: release.channel === "release-candidate",
      });
    };
    // The event also fires when the page is hidden, which is no moment to ask.
    const checkWhenVisible = () => {
      if (document.visibilityState === "visible") void check();
    };
    void check();
    const timer = setInterval(check, SERVED_RELEASE_FRESH_MS);
    const moments = [RELEASE_CHANNEL_CHANGED_EVENT, "focus", "online"];
    for (const moment of moments) window.addEventListener(moment, check);
    document.addEventListener("visibilitychange", checkWhenVisible);
    return () => {
      // Removing listeners does not stop a check under way; this flag keeps its late answer from
      // overwriting the reset.
      isCurrent = false;
      clearInterval(timer);
      for (const moment of moments) window.removeEventListener(moment, check);
      document.removeEventListener("visibilitychange", checkWhenVisible);
      setWebUpdate(NO_WEB_UPDATE);
    };
  }, [isChecking, checker, setWebUpdate]);

  useAppEvent("web-update-simulation", (update) => {
    if (!env.PROD) setWebUpdate(update);
  });
  return null;
}
