import { useAtomValue } from "jotai";
import { type ReactNode, useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { desktopUpdateDownloadingAtom } from "@/client/core/updates/desktop-update";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";

const CATEGORY = "update-app-dialog";

/** The recording has time to store what it heard last. */
const RECORDING_END_MS = 2000;
/** Without a restart by then the host has declined, for instance because the update was withdrawn. */
const RESTART_LIMIT_MS = 15_000;

interface UpdateAppDialogProps {
  /** A `DialogTrigger`. */
  readonly trigger: ReactNode;
}

/** Asks before the desktop client restarts into its new version, which ends a recording. */
export function UpdateAppDialog({ trigger }: UpdateAppDialogProps) {
  const [isOpen, setIsOpen] = useState(false);
  const [isUpdating, setIsUpdating] = useState(false);
  useUnlockWithoutRestart(isUpdating, setIsUpdating);
  // It ends while the dialog waits for the restart.
  const isRecording = useOngoingRecording() !== null || isUpdating;

  const update = () => {
    if (isRecording) {
      setIsUpdating(true);
      stopRecordingAndInstall();
    } else {
      appBridge.send("install-update");
      setIsOpen(false);
    }
  };

  return (
    <Dialog open={isOpen} onOpenChange={(open) => (open || !isUpdating) && setIsOpen(open)}>
      {trigger}
      <DialogContent showCloseButton={!isUpdating}>
        <DialogHeader>
          <DialogTitle>Update Korvel</DialogTitle>
        </DialogHeader>
        {isRecording && (
          <p className="flex items-start gap-2 rounded-md bg-warning-subtle px-3 py-2 text-sm text-warning-subtle-foreground">
            <Icon name="IconTriangleExclamation" className="mt-0.5 shrink-0" />
            You're currently recording. Updating will stop the recording and restart the app.
          </p>
        )}
        <DialogFooter className="sm:items-center">
          <p className="text-sm max-sm:order-last sm:mr-auto">
            {isRecording
              ? "Do you want to stop the recording and update?"
              : "Restart the app to apply the updates?"}
          </p>
          <Button
            variant="outline"
            size="sm"
            disabled={isUpdating}
            analyticsId="cancel"
            analyticsCategory={CATEGORY}
            onClick={() => setIsOpen(false)}
          >
            Cancel
          </Button>
          <Button
            variant={isRecording ? "warningSubtle" : "primary"}
            size="sm"
            disabled={isUpdating}
            analyticsId="update"
            analyticsCategory={CATEGORY}
            onClick={update}
          >
            {isUpdating ? (
              <>
                <Icon name="IconLoader" className="animate-spin" />
                Updating…
              </>
            ) : (
              "Update"
            )}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

/** Goes on when the dialog is gone: the recording has been stopped for it. */
function stopRecordingAndInstall(): void {
  appBridge.send("stop-transcription", { shouldTriggerAgent: false, shouldNotifyRenderer: false });
  setTimeout(() => appBridge.send("install-update"), RECORDING_END_MS);
}

/** The host says nothing when it declines. Where it first downloads a still newer version, the wait begins after that. */
function useUnlockWithoutRestart(isUpdating: boolean, setIsUpdating: (isUpdating: false) => void): void {
  const isDownloading = useAtomValue(desktopUpdateDownloadingAtom);
  useEffect(() => {
    if (!isUpdating || isDownloading) return undefined;
    const timer = setTimeout(() => setIsUpdating(false), RESTART_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isUpdating, isDownloading, setIsUpdating]);
}
