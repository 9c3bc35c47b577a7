import { atom, useAtomValue, useStore } from "jotai";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { VersionInfo } from "@/shared/bridge/payloads/updates";
import { useReleaseChannel } from "./release-channel";

/** What the host last said of updates. */
export const desktopUpdateInfoAtom = atom<VersionInfo | null>(null);
/** True from the moment somebody asks for a download, before the host confirms it. */
export const desktopUpdateDownloadingAtom = atom(false);

type DesktopUpdateStep = "available" | "downloading" | "downloaded";

export interface DesktopUpdateStatus {
  readonly status: DesktopUpdateStep | null;
  readonly isReleaseCandidate: boolean;
  /** Lets the host download the update and ask for the restart. */
  readonly downloadUpdate: () => void;
}

function desktopUpdateStep(info: VersionInfo, isDownloading: boolean): DesktopUpdateStep | null {
  if (info.updateDownloaded) return "downloaded";
  if (isDownloading) return "downloading";
  return info.availableUpdateVersion ? "available" : null;
}

/** How far the desktop client's next version has come. Null until the host has said anything. */
export function useDesktopUpdateStatus(): DesktopUpdateStatus | null {
  const info = useAtomValue(desktopUpdateInfoAtom);
  const isDownloading = useAtomValue(desktopUpdateDownloadingAtom);
  const { effectiveRc } = useReleaseChannel();
  const store = useStore();
  if (!info) return null;
  return {
    status: desktopUpdateStep(info, isDownloading),
    isReleaseCandidate: effectiveRc || info.isUsingRC,
    downloadUpdate() {
      // Read now: the second of two quick clicks comes before the view is drawn anew.
      if (store.get(desktopUpdateDownloadingAtom)) return;
      store.set(desktopUpdateDownloadingAtom, true);
      appBridge.send("check-for-updates");
    },
  };
}
