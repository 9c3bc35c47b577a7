/*
 * Sends a stop request to the others in a canvas's document, with the user's name and this
 * machine's id in it.
 */
import { useSession } from "@/client/core/session/session";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { machineId } from "./machine-id";
import { writeStopRecordingMessage } from "./stop-recording-message";

/** Lets a page stop the recording of a canvas that runs on somebody else's machine. */
export function useBroadcastStopRecording(canvasId: string | null | undefined) {
  const { user } = useSession();
  const provider = useCanvasDocumentProvider(canvasId);
  return {
    broadcastStopRecording({ isTakeover = false, needsNotes = false } = {}): void {
      // Without a canvas or user the call does nothing, and without a provider the message is
      // dropped silently, so callers can't tell whether it went out.
      if (!canvasId || !user) return;
      const userName = user.full_name || user.email;
      provider?.sendBroadcastMessage(
        writeStopRecordingMessage({ canvasId, userName, isTakeover, needsNotes }, machineId()),
      );
    },
  };
}
