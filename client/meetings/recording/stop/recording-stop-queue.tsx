/*
 * Takes the stopped recordings that the host assigns to this window and finishes them through
 * useStopRecording. An event adds an entry to the queue, StopOnceLoaded waits for the canvas and
 * the chat, and Stop then ends the recording, reports the outcome and has its entry removed. A
 * change of session empties the queue and ends a recording that still runs, without asking for
 * notes.
 */
import { useQuery } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { Canvas, Chat } from "@/api/types";
import { addChatToCanvasState, seedCanvasState } from "@/client/chat/store/canvas-states";
import { reportRecordingStopResult } from "@/client/core/accounts/stop-recording-before-switch";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { chatQueryOptions } from "@/client/core/queries/chats";
import { useSession } from "@/client/core/session/session";
import { onSessionChange } from "@/client/core/session/session-change";
import { useCollaborationProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import type { RecordingStopped } from "@/shared/bridge/payloads/meetings";
import { useStopRecording } from "./use-stop-recording";

type QueuedStop = Omit<RecordingStopped, "isStopOwner">;

/** Does what is left to do for a recording that no page has stopped: above all it has the notes written. */
export function RecordingStopQueue() {
  const [stops, setStops] = useState<readonly QueuedStop[]>([]);
  // Ids stay here after their entry has left the queue, so a repeated event for the same recording
  // can't ask for notes twice.
  const known = useRef(new Set<string>());
  const { user } = useSession();

  useBridgeEvent("transcription-stopped", ({ isStopOwner, ...stop }) => {
    const { recordingId } = stop.recording;
    // An event that is turned away here leaves no id behind, so a later one for the same
    // recording, with isStopOwner set, is still accepted.
    if (!isStopOwner || !user || known.current.has(recordingId)) return;
    known.current.add(recordingId);
    setStops((queue) => [...queue, stop]);
  });
  useEffect(
    () =>
      onSessionChange(() => {
        // What waits here is the business of whoever leaves.
        setStops([]);
        const recordingId = getOngoingRecording()?.recordingId;
        if (!recordingId) return;
        appBridge.send("stop-transcription", {
          recordingId,
          shouldTriggerAgent: false,
          shouldNotifyRenderer: false,
        });
      }),
    [],
  );

  // Works on the latest queue and compares by identity, so entries that arrived while this one was
  // being finished are kept.
  const remove = (stop: QueuedStop) => setStops((queue) => queue.filter((other) => other !== stop));
  return stops.map((stop) => (
    <StopOnceLoaded key={stop.recording.recordingId} stop={stop} onDone={() => remove(stop)} />
  ));
}

interface StopProps {
  readonly stop: QueuedStop;
  readonly onDone: () => void;
}

/** The assistant is asked in a chat that the window knows. */
function StopOnceLoaded(props: StopProps) {
  const { canvasId, chatId } = props.stop.recording;
  const asCached = { staleTime: Number.POSITIVE_INFINITY };
  const { data: canvas } = useQuery({ ...canvasQueryOptions(canvasId), ...asCached });
  // A recording without a chat has an empty chatId. The query then stays off, and the check below
  // doesn't wait for a chat that won't come.
  const { data: chat } = useQuery({ ...chatQueryOptions(chatId), ...asCached, enabled: chatId !== "" });
  if (!canvas || (chatId && !chat)) return null;
  return <Stop {...props} canvas={canvas.data} chat={chat?.data} />;
}

interface LoadedStopProps extends StopProps {
  readonly canvas: Canvas;
  readonly chat: Chat | undefined;
}

function Stop({
  stop: { recording, shouldTriggerAgent, modeOverride },
  canvas,
  chat,
  onDone,
}: LoadedStopProps) {
  const { user } = useSession();
  // Held until the others in the document have been told.
  useCollaborationProvider({ canvas, user, isActionItemsCollaboration: false });
  const stopRecording = useStopRecording(canvas.id);
  // React can run a mount effect again, as Strict Mode does in development. Without this guard the
  // notes would be requested twice.
  const hasBegun = useRef(false);

  const finish = useEffectEvent(async () => {
    if (hasBegun.current) return;
    hasBegun.current = true;
    seedCanvasState(canvas, chat);
    if (chat) addChatToCanvasState(canvas.id, chat);
    // A rejection becomes false, so the report, the message to the host and the removal below
    // still happen. Otherwise the entry would stay in the queue.
    const areNotesUnderWay = await stopRecording({
      shouldTriggerAgent,
      shouldBroadcastToCollabUsers: shouldTriggerAgent,
      modeOverride,
      ongoingRecording: recording,
    }).catch((error) => {
      appBridge.logger.error("Failed to finish a recording", { error });
      return false;
    });
    reportRecordingStopResult(recording.recordingId, areNotesUnderWay);
    appBridge.send("recording-finished", { recordingId: recording.recordingId });
    // Comes last because it unmounts this component, and with it the hold on the collaboration
    // provider.
    onDone();
  });
  useEffect(() => void finish(), []);
  return null;
}
