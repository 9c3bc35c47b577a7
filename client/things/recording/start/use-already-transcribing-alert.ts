import { useNavigate } from "@tanstack/react-router";
import { useAlert } from "@/client/kit/overlays/global-alert";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

/** Leads people to the canvas that this machine records on, where they can stop it. */
export function useAlreadyTranscribingAlert() {
  const { showConfirmAlert } = useAlert();
  const navigate = useNavigate();
  return async ({ canvasId }: Pick<RecordingData, "canvasId">): Promise<void> => {
    const isConfirmed = await showConfirmAlert("You are already transcribing", {
      description: "Go to the canvas to stop the current transcription to start a new one",
      confirmLabel: "Go to canvas",
    });
    if (isConfirmed) await navigate({ to: "/m/$canvasId", params: { canvasId } });
  };
}
