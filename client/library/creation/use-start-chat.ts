import { useRef, useState } from "react";
import type { NewCanvasSubmission } from "@/client/chat/new-canvas/new-canvas-composer";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { type NewCanvasOptions, useCreateCanvasAndNavigate } from "./use-create-canvas-and-navigate";

/** Begins chats from a composer, each in a canvas of its own: one at a time, however often somebody submits. */
export function useStartChat(options: NewCanvasOptions = {}) {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isSubmitting, setIsSubmitting] = useState(false);
  const isOnItsWay = useRef(false);

  /** Says whether the message was taken. */
  const start = async ({
    messages,
    llmConfig,
  }: Pick<MemoNavigationOptions, "llmConfig"> & Pick<NewCanvasSubmission, "messages">): Promise<boolean> => {
    if (isOnItsWay.current) return false;
    isOnItsWay.current = true;
    setIsSubmitting(true);
    try {
      await createCanvasAndNavigate({
        canvasType: "chat",
        chatMode: "read_write",
        focusChatInput: true,
        ...options,
        llmConfig,
        initialChatMessage: messages,
      });
      return true;
    } catch {
      // The user has been told of the failure.
      return false;
    } finally {
      isOnItsWay.current = false;
      setIsSubmitting(false);
    }
  };
  return { start, isSubmitting };
}
