import type { QueuedMessage } from "@/api/types";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { useCanvasState } from "./canvas-states";
import { setCanvasTitle } from "./canvas-title";
import type { ChatMessage } from "./chat-message";
import type { PostMessageOptions } from "./chat-state";
import { discardMessages } from "./discard-messages";
import { forceSendOptimistically } from "./force-send";
import { interruptChat } from "./interrupt-chat";
import { postMessage } from "./post-message";

/** What the chats of a canvas can be told to do, without following them. */
export function canvasChatActions(canvasId: string) {
  return {
    postCanvasMessage: (
      chatId: string,
      message?: ChatMessage,
      llmConfig?: LlmConfig,
      options?: PostMessageOptions,
    ): Promise<boolean> => postMessage({ canvasId, chatId }, message, llmConfig, options),
    interruptChat: (chatId: string): Promise<void> => interruptChat({ canvasId, chatId }),
    discardMessages: (chatId: string, messageId: string): Promise<void> =>
      discardMessages({ canvasId, chatId }, messageId),
    /** Gives the function that undoes it. */
    forceSendQueuedMessageOptimistically: (chatId: string, queuedMessage: QueuedMessage): (() => void) =>
      forceSendOptimistically({ canvasId, chatId }, queuedMessage),
    setCanvasTitle: (title: string): void => setCanvasTitle(canvasId, title),
  };
}

/** The canvas's chats and what they can be told. The view is drawn with every change of any of them. */
export function usePostCanvasMessage(canvasId: string) {
  const [canvasState, setCanvasState] = useCanvasState(canvasId);
  return { canvasState, setCanvasState, ...canvasChatActions(canvasId) };
}
