import { getErrorCode } from "@/client/core/api/api-error";
import { isDesktopApp } from "@/client/core/device/device";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { forceStartQuestion } from "./force-start-question";
import type { StartRecordingOptions } from "./start-recording";
import { useAlreadyTranscribingAlert } from "./use-already-transcribing-alert";
import { useRecordingPermissionCheck } from "./use-recording-permission-check";

/**
 * Gives the operation that records this machine's sound for a canvas and answers whether the recording starts. The
 * user is led to the one that this machine makes already, asked whether it takes the place of one elsewhere, and shown a failure; callers who know better what to do
 * have both thrown.
 */
export function useStartRecording({ shouldThrow = false }: { readonly shouldThrow?: boolean } = {}) {
  const checkPermissions = useRecordingPermissionCheck();
  const { showConfirmAlert } = useAlert();
  const showAlreadyTranscribing = useAlreadyTranscribingAlert();

  const start = async (options: StartRecordingOptions): Promise<boolean> => {
    const { startRecording } = await import("./start-recording");
    return startRecording(options, checkPermissions);
  };
  const askToForce = async (options: StartRecordingOptions): Promise<boolean> => {
    const { title, ...question } = forceStartQuestion;
    const isConfirmed = await showConfirmAlert(title, question);
    return isConfirmed && start({ ...options, forceStopOngoingRecordings: true });
  };

  return async (options: StartRecordingOptions): Promise<boolean> => {
    // Browsers don't hear meetings, and needn't load what it takes.
    if (!isDesktopApp()) return false;
    if (shouldThrow) return start(options);
    const ongoing = getOngoingRecording();
    if (ongoing && ongoing.canvasId !== options.canvas.id) {
      void showAlreadyTranscribing(ongoing);
      return false;
    }
    try {
      return await start(options).catch((error) => {
        if (getErrorCode(error) === "active_recordings_exist") return askToForce(options);
        throw error;
      });
    } catch (error) {
      showErrorToast(error);
      return false;
    }
  };
}
