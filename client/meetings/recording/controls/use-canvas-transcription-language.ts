/*
 * Holds the language shown in the canvas's menu and decides what choosing another one does. If
 * this machine records the canvas, the host is told to switch; if it records another canvas, the
 * user is alerted; otherwise a recording starts here in that language and takes over from anybody
 * else's. The language of a running recording overrides the held one whenever it changes.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useSession } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useBroadcastStopRecording } from "@/client/meetings/stop-request/use-broadcast-stop-recording";
import { useAlreadyTranscribingAlert } from "@/client/things/recording/start/use-already-transcribing-alert";
import { useStartRecording } from "@/client/things/recording/start/use-start-recording";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import type { CanvasRecorder } from "./use-canvas-recorder";

interface CanvasTranscriptionLanguageOptions {
  readonly canvas: Canvas;
  readonly chatId: string | undefined;
  readonly recorder: CanvasRecorder;
  /** This machine's, on whichever canvas. */
  readonly ongoingRecording: RecordingData | null;
}

/** The language that the canvas is recorded in, or will be. Another one records in it from now on, on this machine. */
export function useCanvasTranscriptionLanguage({
  canvas,
  chatId,
  recorder: { recordingHere, person },
  ongoingRecording,
}: CanvasTranscriptionLanguageOptions) {
  const { user } = useSession();
  const startRecording = useStartRecording({ shouldThrow: true });
  const { broadcastStopRecording } = useBroadcastStopRecording(canvas.id);
  const showAlreadyTranscribing = useAlreadyTranscribingAlert();
  // This machine's own recording wins over what collaborators report.
  const spoken = recordingHere ? recordingHere.language : person?.isRecordingWithLanguage;
  // Read only at the first render, from the most specific source to the most general; null if none
  // of them names a language.
  const [transcriptionLanguage, setLanguage] = useState(
    () =>
      spoken ??
      ongoingRecording?.language ??
      canvas.calendar_event?.user_preferences?.transcription_language ??
      user?.effective_transcription_language ??
      null,
  );
  // Remembers which recorded language was last taken over. Setting state while rendering makes
  // React render again at once, and the comparison ends the loop. When a recording ends, `spoken`
  // becomes undefined and the last language stays.
  const [followed, setFollowed] = useState(spoken);
  if (spoken !== followed) {
    setFollowed(spoken);
    if (spoken) setLanguage(spoken);
  }

  const startIn = async (language: string) => {
    // Shown before the start is confirmed. The constant transcriptionLanguage in this closure
    // keeps the earlier value, which a failed takeover puts back.
    setLanguage(language);
    const isStarted = await startRecording({
      canvas,
      chatId,
      language,
      forceStopOngoingRecordings: true,
    }).catch((error) => {
      showErrorToast(error);
      return false;
    });
    // With nobody else recording there is no one to stop, and the choice stays even if the start
    // failed.
    if (!person) return;
    // Two machines would write down the same meeting.
    if (isStarted) broadcastStopRecording({ isTakeover: true });
    // The other recording goes on as it was, and the same choice is another try.
    else setLanguage(transcriptionLanguage);
  };
  const setTranscriptionLanguage = (language: string): void => {
    if (language === transcriptionLanguage) return;
    // The held language isn't set here; it follows once the ongoing recording reports the new one.
    if (recordingHere) appBridge.send("change-transcription-language", { language });
    else if (ongoingRecording) void showAlreadyTranscribing(ongoingRecording);
    else void startIn(language);
  };
  return { transcriptionLanguage, setTranscriptionLanguage };
}
