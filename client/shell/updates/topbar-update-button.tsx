import { type DesktopUpdateStatus, useDesktopUpdateStatus } from "@/client/core/updates/desktop-update";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { DialogTrigger } from "@/client/kit/overlays/dialog";
import { ReleaseCandidateBadge } from "./release-candidate-badge";
import { UpdateAppDialog } from "./update-app-dialog";

/** The next step towards the desktop client's newest version, in the top bar. */
export function TopbarUpdateButton({ className }: { readonly className?: string }) {
  const update = useDesktopUpdateStatus();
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

function UpdateControl({ status, downloadUpdate }: DesktopUpdateStatus) {
  if (status === "downloaded") {
    return (
      <UpdateAppDialog
        trigger={
          <DialogTrigger
            variant="warningSubtle"
            size="xs"
            analyticsId="update-app"
            analyticsCategory="topbar"
          >
            Update Korvel
          </DialogTrigger>
        }
      />
    );
  }
  return (
    <Button
      variant="warningSubtle"
      size="xs"
      disabled={status === "downloading"}
      analyticsId="check-for-updates"
      analyticsCategory="topbar"
      onClick={downloadUpdate}
    >
      {status === "downloading" ? "Downloading update..." : "Update Available"}
    </Button>
  );
}
