import { type ChatOfCanvas, updateChatState } from "@/client/chat/store/canvas-states";
import { type ChatMessage, newMessageId } from "@/client/chat/store/chat-message";
import type { HeldMessage } from "@/client/chat/store/chat-state";
import { storeUnsentMessage } from "@/client/chat/store/chat-storage";
import { buildUserChatMessage } from "@/client/chat/store/message-parts";
import { toChatMessageRequest } from "@/client/chat/store/message-request";
import { addMessageOptimistically, removeOptimisticMessage } from "@/client/chat/store/optimistic-messages";
import { LONGEST_POST_MS } from "@/client/chat/store/post-message";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import { apiClient } from "@/client/core/api/api-client";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import type { MessagePart } from "@/client/core/chat/message-part";
import { followTyping } from "@/client/core/ui/follow-typing";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { hasMention } from "@/shared/mentions/mention-tokens";
import { toSharePrompt } from "./share-prompt";

/**
 * Sends the message with which another page began the chat. When it calls people who can't read the canvas, it waits in
 * the chat's composer, which asks its writer what becomes of them: false then.
 */
export async function sendFirstMessage(
  chat: ChatOfCanvas,
  parts: readonly MessagePart[],
  llmConfig?: LlmConfig,
): Promise<boolean> {
  const { canvasId, chatId } = chat;
  const message = buildUserChatMessage(newMessageId(), parts);
  if (parts.some((part) => part.type === "text" && hasMention(part.text))) {
    // The page may be closed before the composer has taken it over.
    storeUnsentMessage(chat, { message, options: {}, wasPersisted: false });
    updateChatState(canvasId, chatId, (state) => addMessageOptimistically(state, message).state);
    const pause = followTyping();
    const question = await findQuestion(chatId, message);
    if (question) {
      await pause();
      const heldMessage: HeldMessage = { ...question, message, mode: llmConfig?.mode ?? null };
      updateChatState(canvasId, chatId, (state) => ({
        ...removeOptimisticMessage(state, message.id),
        isLoading: false,
        heldMessage,
      }));
      return false;
    }
  }
  await canvasChatActions(canvasId).postCanvasMessage(chatId, message, llmConfig);
  return true;
}

/**
 * The question that its writer must answer before the message goes out. When the service can't say, they send it again.
 */
async function findQuestion(
  chatId: string,
  message: ChatMessage,
): Promise<Pick<HeldMessage, "missingAccess"> | null> {
  try {
    const { data, error } = await apiClient.POST("/chats/{chat_id}/messages/preflight", {
      params: { path: { chat_id: chatId } },
      body: { message: toChatMessageRequest(message) },
      signal: AbortSignal.timeout(LONGEST_POST_MS),
    });
    if (error) throw error;
    const prompt = toSharePrompt(data.data, { text: "", selectedActions: [], steer: false }, false);
    return prompt && { missingAccess: data.data };
  } catch (error) {
    showErrorToast(error);
    return { missingAccess: null };
  }
}
