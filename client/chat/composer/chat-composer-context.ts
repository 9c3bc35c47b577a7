import { createContext, use } from "react";
import type { LlmModelOption, QueuedMessage } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";

/**
 * The requests that views around a chat's composer can make of it. The same object for as long as the chat is in view.
 */
export interface ChatComposerControls {
  readonly canvasId: string;
  readonly chatId: string;
  readonly focus: () => void;
  /** Adds files to the message and uploads them. Resolves when each has arrived or failed. */
  readonly uploadFiles: (files: readonly File[]) => Promise<void>;
  /** Puts a sent message back into the composer. Sending it discards the old one and all that came after it. */
  readonly editMessage: (message: ChatMessage) => void;
  /** Puts a waiting message back into the composer. Sending it replaces the one in the queue. */
  readonly editQueuedMessage: (entry: QueuedMessage) => void;
  /** Chooses the chat's model; nothing stands for no preference. */
  readonly changeChatModel: (model: LlmModelOption | null) => Promise<void>;
}

export const ChatComposerContext = createContext<ChatComposerControls | null>(null);

export function useChatComposer(): ChatComposerControls {
  const controls = use(ChatComposerContext);
  if (!controls) throw new Error("useChatComposer must be used within ChatComposerProvider");
  return controls;
}
