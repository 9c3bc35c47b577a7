/*
 * Wraps the general recording permission control for system audio. On mount it asks the host
 * whether transcription is available, and the answer is read only when somebody is about to ask
 * for the permission. If the host said no, an alert explains why.
 */
import { type RefObject, useEffect, useRef } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isMacUserAgent } from "@/client/core/device/device";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { type PermissionControlProps, RecordingPermissionControl } from "./recording-permission-control";

/** Lets the client hear what the computer plays: the other people of a meeting. */
export function AudioCapturePermissionControl(props: PermissionControlProps) {
  const isAvailable = useIsTranscriptionAvailable();
  const { showAlert } = useAlert();

  // Read at the moment of asking, so an answer that came after the last render still counts.
  const canAsk = () => {
    if (isAvailable.current) return true;
    void showAlert("Audio Capture Not Supported", {
      description: isMacUserAgent()
        ? "Audio capture requires macOS 14.2 or later. Please update your operating system to use this feature."
        : "Audio capture is not supported on this platform.",
    });
    // False tells the control not to go on; the alert is not waited for.
    return false;
  };

  return (
    <RecordingPermissionControl
      {...props}
      permission="audioCapture"
      subject="system audio"
      analyticsCategory="audio-capture-config"
      canAsk={canAsk}
    />
  );
}

/** Nothing that is drawn depends on it: true until the host has said otherwise. */
function useIsTranscriptionAvailable(): RefObject<boolean> {
  const isAvailable = useRef(true);
  useEffect(() => {
    appBridge
      .invoke("is-transcription-available")
      .then((answer) => {
        // Only an explicit false counts as no. Any other answer, or a failed call, leaves it true.
        isAvailable.current = answer !== false;
      })
      .catch((error) => appBridge.logger.warn("Could not ask whether this machine records", { error }));
  }, []);
  return isAvailable;
}
