/*
 * Gives a callback that shows a lasting toast with a button to the canvas, and to the recording's
 * chat if it has one.
 */
import { useRouter } from "@tanstack/react-router";
import { showInfoToast } from "@/client/kit/feedback/show-toasts";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

/** Tells where the notes of an ended recording are, unless they are in view. */
export function useMeetingEndedToast() {
  const router = useRouter();
  return ({ canvasId, chatId }: Pick<RecordingData, "canvasId" | "chatId">): void => {
    // Only the path counts: on /m/memo_1?chatId=chat_1 no toast appears for memo_1, whichever chat
    // the recording belongs to.
    if (router.state.location.pathname === `/m/${canvasId}`) return;
    const goToCanvas = () =>
      void router.navigate({
        to: "/m/$canvasId",
        params: { canvasId },
        search: chatId ? { chatId } : {},
      });
    showInfoToast("Meeting ended", {
      description: "The recording has been saved to the canvas.",
      duration: "INFINITE",
      action: { label: "Go to canvas", onClick: goToCanvas },
    });
  };
}
