/*
 * Maps the desktop update status to one rail control: a download button, a spinner, a button that
 * opens the restart dialog, or a release-candidate badge when there is no step to take. The status
 * comes from a hook and the download flag from a shared atom, because a finished download can wait
 * while another one runs. The download starts through the status object's own `downloadUpdate`,
 * and installing is left to `UpdateAppDialog`.
 */
import { useAtomValue } from "jotai";
import { desktopUpdateDownloadingAtom, useDesktopUpdateStatus } from "@/client/core/updates/desktop-update";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { DialogTrigger } from "@/client/kit/overlays/dialog";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ReleaseCandidateBadge } from "./release-candidate-badge";
import { UpdateAppDialog } from "./update-app-dialog";
import { UpdateBadge } from "./update-badge";

/** The next step towards the desktop client's newest version, in the navigation rail. */
export function DesktopUpdateRailButton() {
  const update = useDesktopUpdateStatus();
  const isDownloading = useAtomValue(desktopUpdateDownloadingAtom);
  // A null update and one without a status both end in the default case.
  switch (update?.status) {
    case "available":
      return (
        <IconButton
          label="Download update"
          side="right"
          size="iconXs"
          className="rounded-full"
          analyticsId="navigation-rail-download-update"
          analyticsCategory="sidebar"
          onClick={update.downloadUpdate}
        >
          <UpdateBadge icon="IconArrowInbox" />
        </IconButton>
      );
    case "downloading":
      return (
        <Tooltip side="right" content="Downloading update">
          <span role="status" aria-label="Downloading update">
            <UpdateBadge icon="IconLoader" isSpinning />
          </span>
        </Tooltip>
      );
    case "downloaded": {
      // A still newer version comes first.
      const label = isDownloading ? "Downloading update" : "Restart to update";
      // While a newer version loads, only the trigger is disabled and relabelled. The dialog stays
      // mounted, so it keeps whether it is open or updating.
      return (
        <UpdateAppDialog
          trigger={
            <Tooltip side="right" content={label}>
              <DialogTrigger
                size="iconXs"
                className="rounded-full"
                disabled={isDownloading}
                aria-label={label}
                analyticsId="navigation-rail-update-app"
                analyticsCategory="sidebar"
              >
                <UpdateBadge
                  icon={isDownloading ? "IconLoader" : "IconArrowRotateClockwise"}
                  isSpinning={isDownloading}
                />
              </DialogTrigger>
            </Tooltip>
          }
        />
      );
    }
    default:
      return update?.isReleaseCandidate ? <ReleaseCandidateBadge /> : null;
  }
}
