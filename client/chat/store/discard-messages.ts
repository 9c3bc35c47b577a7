/*
 * Cuts a chat back to just before a given message, at the service first and only then in this
 * window, so a refused request leaves the transcript untouched.
 */
import { apiClient } from "@/client/core/api/api-client";
import { type ChatOfCanvas, updateChatState } from "./canvas-states";

/** Drops a message and everything after it. A refusal is thrown. */
export async function discardMessages({ canvasId, chatId }: ChatOfCanvas, messageId: string): Promise<void> {
  const { error } = await apiClient.POST("/chats/{chat_id}/messages_discard", {
    params: { path: { chat_id: chatId } },
    body: { message_id: messageId },
  });
  if (error) throw error;
  updateChatState(canvasId, chatId, (chat) => {
    const place = chat.messages.findIndex(({ id }) => id === messageId);
    // At place 2 the first two messages stay. An unknown id gives -1, with which slice would drop
    // the last message, so the chat is returned as it is.
    return place < 0 ? chat : { ...chat, messages: chat.messages.slice(0, place) };
  });
}
