/*
 * Decides whether this machine may record, and explains a refusal in a dialog. The check reads
 * both permissions, takes the first that isn't granted and offers its settings page where the
 * platform has one. A start awaits the check before it creates a recording.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { recordingSettings } from "@/client/core/device/recording-settings";
import { Button } from "@/client/kit/buttons/button";
import { useGlobalDialog } from "@/client/kit/overlays/global-dialog";
import type { RecordingPermissions } from "@/shared/bridge/payloads/meetings";

/**
 * What the dialog says and offers for one permission that is missing.
 */
interface Denial {
  readonly description: string;
  /** Where the system lets people allow it. */
  readonly settings: string | undefined;
  readonly analyticsCategory: string;
}

/** Gives the check that a recording begins with: true when this machine may record, else the user is told why not. */
export function useRecordingPermissionCheck(): () => Promise<boolean> {
  const { showDialog, closeDialog } = useGlobalDialog();
  return async () => {
    // A failing host call isn't caught here: the check rejects, and the caller's start fails with
    // that error.
    const denial = findDenial(await readPermissions());
    if (!denial) return true;
    const { description, settings, analyticsCategory } = denial;
    const openSettings = () => {
      closeDialog();
      window.open(settings, "_blank", "noopener,noreferrer");
    };
    // Without a settings page the dialog has no button, only its title and description.
    showDialog(
      settings && (
        <div className="flex justify-end">
          <Button
            variant="primary"
            size="sm"
            analyticsId="open-system-settings"
            analyticsCategory={analyticsCategory}
            onClick={openSettings}
          >
            Open System Settings
          </Button>
        </div>
      ),
      { title: "Unable to record audio", description },
    );
    // Returned while the dialog is still open, so the user has to start again after allowing
    // access.
    return false;
  };
}

/** Some systems only tell once somebody has tried to record. */
async function readPermissions(): Promise<RecordingPermissions> {
  const known = await appBridge.invoke("get-permissions-status");
  // One "unknown" is enough to need the trial, even if the other is already decided.
  if (known && known.audioCapture !== "unknown" && known.microphone !== "unknown") return known;
  const tried = await appBridge.invoke("test-recording-permissions");
  // No answer counts as unknown, which findDenial treats as a refusal.
  return tried ?? { audioCapture: "unknown", microphone: "unknown" };
}

/**
 * Anything but "granted" is a denial, "not-determined" included. The microphone goes first, so
 * with both missing, system audio is named only at a later start.
 */
function findDenial({ microphone, audioCapture }: RecordingPermissions): Denial | undefined {
  const pages = recordingSettings();
  if (microphone !== "granted") {
    return {
      description:
        "Korvel needs access to your microphone to record audio. Grant permission in your system settings to continue.",
      settings: pages.microphone,
      analyticsCategory: "microphone-permission-dialog",
    };
  }
  if (audioCapture !== "granted") {
    return {
      description:
        "Korvel needs permission to capture system audio to record audio. Grant permission in your system settings to continue.",
      settings: pages.audioCapture,
      analyticsCategory: "audio-capture-permission-dialog",
    };
  }
  return undefined;
}
