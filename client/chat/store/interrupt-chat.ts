/*
 * Marks the chat as interrupting and its queue as halted before the service is asked, and takes
 * both marks back with a toast if the request fails.
 */
import { apiClient } from "@/client/core/api/api-client";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { type ChatOfCanvas, updateChatState } from "./canvas-states";

/** Stops the assistant. What waits in the queue is held back until somebody writes again. */
export async function interruptChat({ canvasId, chatId }: ChatOfCanvas): Promise<void> {
  const queueHaltedAt = new Date().toISOString();
  updateChatState(canvasId, chatId, (chat) => ({ ...chat, isInterrupting: true, queueHaltedAt }));
  try {
    const { error } = await apiClient.POST("/chats/{chat_id}/interrupt", {
      params: { path: { chat_id: chatId } },
    });
    if (error) throw error;
  } catch (error) {
    // Returned and thrown errors both end here. After a success nothing in this function clears
    // isInterrupting.
    updateChatState(canvasId, chatId, (chat) => ({ ...chat, isInterrupting: false, queueHaltedAt: null }));
    showErrorToast(error);
  }
}
