import type { LlmConfig } from "@/client/core/chat/llm-config";
import { type ChatOfCanvas, updateChatState } from "./canvas-states";
import type { UnsentMessage } from "./chat-state";
import { forgetUnsentMessages, readUnsentMessages, storeUnsentMessage } from "./chat-storage";
import { keepAsUnsent, removeOptimisticMessage } from "./optimistic-messages";
import { postMessage } from "./post-message";

/** Sends a message that the service didn't take once more, as what is said now. */
export function retryUnsentMessage(
  chat: ChatOfCanvas,
  { message, options }: UnsentMessage,
  llmConfig?: LlmConfig,
): Promise<boolean> {
  return postMessage(chat, { ...message, created_at: new Date().toISOString() }, llmConfig, options);
}

/** Drops a message that the service didn't take, as its writer wants it. */
export function discardUnsentMessage({ canvasId, chatId }: ChatOfCanvas, messageId: string): void {
  forgetUnsentMessages(chatId, [messageId]);
  updateChatState(canvasId, chatId, (chat) => removeOptimisticMessage(chat, messageId));
}

/** Hands on what a chat that is gone has left unsent, with what was on its way. */
export function takeOverUnsentMessages(canvasId: string, fromId: string, chatId: string): void {
  for (const unsent of readUnsentMessages(fromId)) {
    discardUnsentMessage({ canvasId, chatId: fromId }, unsent.message.id);
    storeUnsentMessage({ canvasId, chatId }, unsent);
    updateChatState(canvasId, chatId, (chat) => keepAsUnsent(chat, unsent));
  }
}
