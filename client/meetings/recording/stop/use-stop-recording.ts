import { appBridge } from "@/client/core/bridge/app-bridge";
import { useSession } from "@/client/core/session/session";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useBroadcastStopRecording } from "@/client/meetings/stop-request/use-broadcast-stop-recording";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { createNotesChat } from "./notes-chat";
import { useMeetingEndedToast } from "./use-meeting-ended-toast";
import { useTriggerMeetingAgent } from "./use-trigger-meeting-agent";

export interface StopRecordingOptions {
  /** Whether the assistant writes notes. */
  readonly shouldTriggerAgent: boolean;
  /** Whether other machines that record on the canvas stop too. */
  readonly shouldBroadcastToCollabUsers: boolean;
  /** In place of the chat that the recording began in. */
  readonly chatId?: string | undefined;
  readonly modeOverride?: string | undefined;
  /** This machine's recording, if it is the one that ends. */
  readonly ongoingRecording?: RecordingData | null | undefined;
}

/** Gives the operation that ends the recording of a canvas and answers whether its notes are being written. */
export function useStopRecording(canvasId: string) {
  const { user } = useSession();
  const provider = useCanvasDocumentProvider(canvasId);
  const { broadcastStopRecording } = useBroadcastStopRecording(canvasId);
  const triggerMeetingAgent = useTriggerMeetingAgent(canvasId);
  const showMeetingEnded = useMeetingEndedToast();

  return async ({
    shouldTriggerAgent,
    shouldBroadcastToCollabUsers,
    ongoingRecording: recording,
    chatId = recording?.chatId,
    modeOverride,
  }: StopRecordingOptions): Promise<boolean> => {
    // Of somebody else's recording, their machine has them written.
    const needsNotes = shouldTriggerAgent && !chatId && !recording;
    if (shouldBroadcastToCollabUsers) broadcastStopRecording({ needsNotes });
    const writeNotes = async () => {
      const notesChatId = chatId || (await createNotesChat(canvasId));
      return triggerMeetingAgent(notesChatId, modeOverride, recording?.recordingId);
    };
    const areNotesUnderWay =
      shouldTriggerAgent && !needsNotes
        ? writeNotes().catch((error) => {
            showErrorToast(error);
            return false;
          })
        : false;
    if (recording) {
      if (user && provider?.isUserRecording()) {
        provider.propagateUserStateUpdate({ isRecordingSince: null, isRecordingWithLanguage: null }, user);
      }
      appBridge.send("stop-transcription", {
        recordingId: recording.recordingId,
        shouldTriggerAgent: false,
        shouldNotifyRenderer: false,
      });
      showMeetingEnded(recording);
    }
    return areNotesUnderWay;
  };
}
