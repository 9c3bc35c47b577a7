import { isDesktopApp } from "@/client/core/device/device";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { StartRecordingOptions } from "./start-recording";
import { useRecordingPermissionCheck } from "./use-recording-permission-check";

/**
 * Gives the operation that records this machine's sound for a canvas and answers whether the recording starts. A
 * failure is shown to the user, or thrown for callers who know better what to do about it.
 */
export function useStartRecording({ shouldThrow = false }: { readonly shouldThrow?: boolean } = {}) {
  const checkPermissions = useRecordingPermissionCheck();
  return async (options: StartRecordingOptions): Promise<boolean> => {
    // Browsers don't hear meetings, and needn't load what it takes.
    if (!isDesktopApp()) return false;
    try {
      const { startRecording } = await import("./start-recording");
      return await startRecording(options, checkPermissions);
    } catch (error) {
      if (shouldThrow) throw error;
      showErrorToast(error);
      return false;
    }
  };
}
