/*
 * Decides between two faces for a canvas: a pill when the recorder names somebody to show, or a
 * start button when this machine may record here. Both get the same language menu, whose state
 * comes from useCanvasTranscriptionLanguage. A start first looks for a recording already running
 * on this machine, then asks the service, and turns one particular refusal into a question whose
 * confirmation starts again by force. The dialog is rendered beside either face, so it stays when
 * the face changes.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { getErrorCode } from "@/client/core/api/api-error";
import { canRecordInCanvas } from "@/client/core/canvas/canvas-type";
import { isDesktopApp } from "@/client/core/device/device";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { useSession } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import { TranscriptionLanguageValueMenu } from "@/client/meetings/language/transcription-language-menu";
import { forceStartQuestion } from "@/client/things/recording/start/force-start-question";
import { useAlreadyTranscribingAlert } from "@/client/things/recording/start/use-already-transcribing-alert";
import { useStartRecording } from "@/client/things/recording/start/use-start-recording";
import { CanvasRecordingPill } from "./canvas-recording-pill";
import { StartRecordingControl } from "./start-recording-control";
import type { CanvasRecorder } from "./use-canvas-recorder";
import { useCanvasTranscriptionLanguage } from "./use-canvas-transcription-language";

interface CanvasRecordingControlsProps {
  readonly canvas: Canvas;
  readonly recorder: CanvasRecorder;
  /** The chat beside the canvas, which gets the notes. */
  readonly chatId: string | undefined;
  readonly onOpenTranscript: () => void;
}

/** Starts the recording of a meeting on a canvas, or shows who makes one and stops it. */
export function CanvasRecordingControls({
  canvas,
  recorder,
  chatId,
  onOpenTranscript,
}: CanvasRecordingControlsProps) {
  const { user } = useSession();
  const ongoingRecording = useOngoingRecording();
  // With shouldThrow a failed start rejects, and the callers below need that to tell the refusal
  // they can ask about from other errors.
  const startRecording = useStartRecording({ shouldThrow: true });
  const showAlreadyTranscribing = useAlreadyTranscribingAlert();
  const { transcriptionLanguage: language, setTranscriptionLanguage } = useCanvasTranscriptionLanguage({
    canvas,
    chatId,
    recorder,
    ongoingRecording,
  });
  const [isAskingToForce, setIsAskingToForce] = useState(false);
  const { recordingHere, person, shown } = recorder;
  // Gates the start button and enables the language menu, but doesn't hide the pill: a recording
  // stays visible where this machine can't start one.
  const canStart = isDesktopApp() && canRecordInCanvas(canvas);

  const start = async () => {
    // This machine is already recording, on another canvas, since one on this canvas would show
    // the pill instead. The user is pointed there and no request is made.
    if (ongoingRecording) {
      void showAlreadyTranscribing(ongoingRecording);
      return;
    }
    try {
      await startRecording({ canvas, chatId, language });
    } catch (error) {
      // Only this code means that a forced start could succeed, so it opens the question; any
      // other failure is just shown.
      if (getErrorCode(error) === "active_recordings_exist") setIsAskingToForce(true);
      else showErrorToast(error);
    }
  };
  // Handles its own failure, so the promise given to the dialog fulfils even when the start was
  // refused.
  const forceStart = () =>
    startRecording({ canvas, chatId, language, forceStopOngoingRecordings: true }).catch(showErrorToast);

  // The menu's current language is this machine's if it records here, else that of the person
  // shown. While the signed-in user records on another machine, nobody is shown, so no language
  // counts as current.
  const languageMenu = (
    <TranscriptionLanguageValueMenu
      menuTitle="Start recording in"
      transcriptionLanguage={language}
      onTranscriptionLanguageChange={setTranscriptionLanguage}
      currentRecordingLanguage={
        recordingHere ? recordingHere.language : shown && person?.isRecordingWithLanguage
      }
      defaultTranscriptionLanguage={user?.effective_transcription_language}
      showDefaultLanguage={shown !== undefined}
      isRecordingActive={shown !== undefined}
      disabled={!canStart}
    />
  );
  return (
    <>
      <ConfirmDialog
        open={isAskingToForce}
        onOpenChange={setIsAskingToForce}
        {...forceStartQuestion}
        analyticsId="force-start-recording-alert-action"
        onConfirm={forceStart}
      />
      {shown ? (
        <CanvasRecordingPill
          canvas={canvas}
          chatId={chatId}
          recordingHere={recordingHere}
          recorder={shown}
          since={recordingHere?.startTime ?? person?.isRecordingSince}
          languageMenu={languageMenu}
          onOpenTranscript={onOpenTranscript}
        />
      ) : (
        canStart && <StartRecordingControl canvas={canvas} languageMenu={languageMenu} onStart={start} />
      )}
    </>
  );
}
