import { useSetAtom } from "jotai";
import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { isDesktopApp } from "@/client/core/device/device";
import { desktopUpdateDownloadingAtom, desktopUpdateInfoAtom } from "./desktop-update";
import { useReleaseChannel } from "./release-channel";

/** The host's look at the releases can wait until the window stands. */
const ASK_DELAY_MS = 1000;

/** Keeps this window's view of updates in step with the host's. */
export function useDesktopUpdateListener(): void {
  const setInfo = useSetAtom(desktopUpdateInfoAtom);
  const setIsDownloading = useSetAtom(desktopUpdateDownloadingAtom);
  const { effectiveRc } = useReleaseChannel();
  useBridgeEvent("update-available", setInfo);
  useBridgeEvent("update-download-state-changed", ({ isDownloadingUpdate }) =>
    setIsDownloading(isDownloadingUpdate),
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: another channel has other releases.
  useEffect(() => {
    if (!isDesktopApp()) return undefined;
    let isCurrent = true;
    // Each answer counts as it comes: the one on versions takes long, and the other would be outdated by then.
    const ask = async <Answer>(question: Promise<Answer | undefined>, keep: (answer: Answer) => void) => {
      try {
        const answer = await question;
        if (answer !== undefined && isCurrent) keep(answer);
      } catch (error) {
        appBridge.logger.warn("Could not ask for the state of updates", { error });
      }
    };
    const timer = setTimeout(() => {
      void ask(appBridge.invoke("get-current-version-info"), setInfo);
      void ask(appBridge.invoke("get-update-download-state"), ({ isDownloadingUpdate }) =>
        setIsDownloading(isDownloadingUpdate),
      );
    }, ASK_DELAY_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [effectiveRc, setInfo, setIsDownloading]);
}
