/*
 * Turns an answered prompt into a recording: it checks permissions, asks the host whether the
 * prompt is still the current one, gets a canvas and starts recording there. A failure in any of
 * these steps is caught in one place and sent to the host as text, together with the prompt's id.
 * The canvas is remembered by prompt id, which lets a second try reuse it.
 */
import { useRef } from "react";
import type { Canvas } from "@/api/types";
import { getErrorMessage } from "@/client/core/api/api-error";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { canRecordInCanvas } from "@/client/core/canvas/canvas-type";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { useCreateCanvas } from "@/client/library/creation/use-create-canvas";
import { useRecordingPermissionCheck } from "@/client/things/recording/start/use-recording-permission-check";
import { useStartRecording } from "@/client/things/recording/start/use-start-recording";
import type { MeetingPrompt } from "@/shared/bridge/payloads/meetings";

export type PromptedStart = Pick<MeetingPrompt, "id" | "triggerProcess"> & {
  readonly language: string | null;
};

/** Says in words for the pill why nothing is recorded. */
class StartRefusal extends Error {}

interface PromptCanvas {
  readonly promptId: string;
  readonly canvas: Canvas;
}

/** Gives the operation that records a meeting on a canvas of its own, as asked for on the pill. */
export function useStartRecordingFromPill() {
  const checkPermissions = useRecordingPermissionCheck();
  const createCanvas = useCreateCanvas();
  const startRecording = useStartRecording({ shouldThrow: true });
  const { run } = useOneAtATime();
  /** Who tries again goes on with the canvas that the first try has left. */
  const lastCanvas = useRef<PromptCanvas>(undefined);

  const canvasFor = async (promptId: string): Promise<Canvas> => {
    if (lastCanvas.current?.promptId !== promptId) {
      // The ref is assigned only after createCanvas has resolved. If creation fails, nothing is
      // remembered for this prompt and the next try creates a canvas again.
      lastCanvas.current = { promptId, canvas: await createCanvas({ chatMode: "read_write" }) };
    }
    return lastCanvas.current.canvas;
  };

  const start = async ({ id, triggerProcess, language }: PromptedStart) => {
    if (!(await checkPermissions())) {
      throw new StartRefusal("Allow microphone and system audio access in System Settings.");
    }
    const pill = await appBridge.invoke("transcription-window:get-state");
    // The prompt may have gone or been replaced while the permission check was waiting. The start
    // then ends quietly, before a canvas is made and without a failure message.
    if (pill?.meetingPrompt?.id !== id) return;
    const canvas = await canvasFor(id);
    if (!canRecordInCanvas(canvas)) {
      throw new StartRefusal("You do not have permission to record in this Canvas.");
    }
    const chatId = canvas.default_chat?.id;
    if (!chatId) throw new StartRefusal("Could not create meeting notes. Try again.");
    const isRecording = await startRecording({
      canvas,
      chatId,
      triggerProcess,
      language,
      startedFromNotification: true,
      meetingPromptId: id,
    });
    // A plain false carries no reason, so the pill gets a general sentence. Thrown errors skip
    // this line and reach the catch below with their own message.
    if (!isRecording) throw new StartRefusal("Recording could not start. Try again.");
  };

  return (prompt: PromptedStart): Promise<void> =>
    run(async () => {
      try {
        await start(prompt);
      } catch (failure) {
        // A StartRefusal is already worded for the user. Other errors go through getErrorMessage,
        // so a service's "You are already recording" can reach the pill, with the general sentence
        // as fallback.
        const error =
          failure instanceof StartRefusal
            ? failure.message
            : getErrorMessage(failure, "Could not start recording. Try again.");
        appBridge.send("transcription-window:meeting-start-failed", { id: prompt.id, error });
      }
    });
}
