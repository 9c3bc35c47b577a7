import type { NewCanvasSubmission } from "@/client/chat/new-canvas/new-canvas-composer";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { type NewCanvasOptions, useCreateCanvasAndNavigate } from "./use-create-canvas-and-navigate";

/** Begins chats from a composer, each in a canvas of its own: one at a time, however often somebody submits. */
export function useStartChat(options: NewCanvasOptions = {}) {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const { isRunning: isSubmitting, run } = useOneAtATime();

  /** Says whether the message was taken. */
  const start = async ({
    messages,
    llmConfig,
  }: Pick<MemoNavigationOptions, "llmConfig"> & Pick<NewCanvasSubmission, "messages">): Promise<boolean> => {
    let isTaken = false;
    await run(async () => {
      isTaken = await createCanvasAndNavigate({
        canvasType: "chat",
        chatMode: "read_write",
        focusChatInput: true,
        ...options,
        llmConfig,
        initialChatMessage: messages,
      }).then(
        () => true,
        // The user has been told of the failure.
        () => false,
      );
    });
    return isTaken;
  };
  return { start, isSubmitting };
}
