/*
 * Shows the desktop update in the top bar as a button, a release-candidate badge, both or neither.
 * The outer component decides which parts appear, and `UpdateControl` picks between starting a
 * download and opening the restart dialog. Both of its buttons are locked while the shared
 * download flag is set.
 */
import { useAtomValue } from "jotai";
import {
  type DesktopUpdateStatus,
  desktopUpdateDownloadingAtom,
  useDesktopUpdateStatus,
} from "@/client/core/updates/desktop-update";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { DialogTrigger } from "@/client/kit/overlays/dialog";
import { ReleaseCandidateBadge } from "./release-candidate-badge";
import { UpdateAppDialog } from "./update-app-dialog";

/** The next step towards the desktop client's newest version, in the top bar. */
export function TopbarUpdateButton({ className }: { readonly className?: string }) {
  const update = useDesktopUpdateStatus();
  // No update information means neither button nor badge.
  if (!update) return null;
  return (
    <>
      {update.status && (
        <div className={cn("flex shrink-0", className)}>
          <UpdateControl {...update} />
        </div>
      )}
      {update.isReleaseCandidate && <ReleaseCandidateBadge />}
    </>
  );
}

/**
 * Rendered only with a status set.
 */
function UpdateControl({ status, downloadUpdate }: DesktopUpdateStatus) {
  const isDownloading = useAtomValue(desktopUpdateDownloadingAtom);
  if (status === "downloaded") {
    return (
      <UpdateAppDialog
        trigger={
          <DialogTrigger
            variant="warningSubtle"
            size="xs"
            // A still newer version comes first.
            disabled={isDownloading}
            analyticsId="update-app"
            analyticsCategory="topbar"
          >
            {isDownloading ? "Downloading update..." : "Update Korvel"}
          </DialogTrigger>
        }
      />
    );
  }
  // Every status but `downloaded` ends here. The label and the lock follow the download flag, not
  // the status, so a status of `available` with the flag set reads "Downloading update...".
  return (
    <Button
      variant="warningSubtle"
      size="xs"
      disabled={isDownloading}
      analyticsId="check-for-updates"
      analyticsCategory="topbar"
      onClick={downloadUpdate}
    >
      {isDownloading ? "Downloading update..." : "Update Available"}
    </Button>
  );
}
