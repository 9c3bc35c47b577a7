import { appBridge } from "@/client/core/bridge/app-bridge";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";

/** Gives the operation that ends this machine's recording. A main window then has its notes written. */
export function useStopOngoingRecording(): () => void {
  const recordingId = useOngoingRecording()?.recordingId;
  return () => {
    if (recordingId) appBridge.send("stop-transcription", { recordingId, shouldTriggerAgent: true });
  };
}
