/*
 * Asks the user, before an account is left, to end a recording and then computer use. Each guard
 * lets the switch go on when nothing runs, or when the user agreed and the work is confirmed as
 * ended. Declining stops the switch silently, while a failed stop also shows why it can't go on.
 */
import {
  isRecordingStopPending,
  stopRecordingBeforeSwitch,
} from "@/client/core/accounts/stop-recording-before-switch";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import { useSession } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";

/** Asks before a switch ends what runs for the current account. Answers whether the switch may go on. */
export function useSwitchGuards(): (targetName: string | undefined) => Promise<boolean> {
  const { showConfirmAlert } = useAlert();
  const organization = useSession().user?.organization?.name;
  const here = organization ? ` in ${organization}` : "";

  const mayEndRecording = async (target: string) => {
    // An earlier stop is still under way, so a second click is refused without another question.
    if (isRecordingStopPending()) return false;
    const recording = getOngoingRecording();
    if (!recording) return true;
    // Set inside `onConfirm`, since the alert itself only tells whether the user agreed. It stays
    // false when they keep the recording.
    let areNotesUnderWay = false;
    const isConfirmed = await showConfirmAlert("Stop recording to switch workspaces?", {
      description: `Korvel will end your recording and start processing your notes${here}, then switch you to ${target}.`,
      confirmLabel: "Stop recording and switch",
      confirmPendingLabel: "Stopping recording…",
      cancelLabel: "Keep recording",
      onConfirm: async () => {
        areNotesUnderWay = await stopRecordingBeforeSwitch(recording);
      },
    });
    // The user agreed, but the notes weren't confirmed as being processed. The switch is held back
    // so that they can look at the meeting in this account.
    if (isConfirmed && !areNotesUnderWay) {
      showErrorToast(
        "The recording stopped, but your notes may not have been processed. Check the meeting before switching.",
      );
    }
    return isConfirmed && areNotesUnderWay;
  };

  const mayEndComputerUse = async (target: string) => {
    // Computer use exists on the desktop only, so a browser never asks the host about it.
    if (!isDesktopApp() || !(await appBridge.invoke("computer-use:get-activity"))) return true;
    let hasStopped = false;
    const isConfirmed = await showConfirmAlert("Stop Computer Use to switch workspaces?", {
      description: `Korvel is controlling your Mac for a chat${here}. Switching to ${target} stops it.`,
      confirmLabel: "Stop Computer Use and switch",
      confirmPendingLabel: "Stopping Computer Use…",
      cancelLabel: "Keep Computer Use",
      onConfirm: async () => {
        // A rejected call counts as not stopped, so that it leads to the message below and not to
        // an error thrown out of the guard.
        hasStopped = await appBridge.invoke("computer-use:stop").then(
          () => true,
          () => false,
        );
      },
    });
    if (isConfirmed && !hasStopped) {
      showErrorToast("Computer Use did not confirm that it stopped. Stop it from the menu bar, then switch.");
    }
    return isConfirmed && hasStopped;
  };

  // One after the other, so that two alerts don't meet. Keeping the recording ends the chain, and
  // computer use is neither asked about nor stopped.
  return async (targetName = "the other workspace") =>
    (await mayEndRecording(targetName)) && (await mayEndComputerUse(targetName));
}
