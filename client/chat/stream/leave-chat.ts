import { type ChatOfCanvas, updateChatState } from "@/client/chat/store/canvas-states";
import { isOutOfReach } from "@/client/core/api/api-error";
import { appQueryClient } from "@/client/core/api/queries";
import { chatQueryOptions, invalidateChatQueries } from "@/client/core/queries/chats";

/**
 * Somebody deleted the chat or shut this person out. The canvas's page leads to another one, which takes over what was
 * being written.
 */
export function leaveChat({ canvasId, chatId }: ChatOfCanvas): void {
  updateChatState(canvasId, chatId, (chat) => ({
    ...chat,
    isLoading: false,
    leavesWords: chat.leavesWords ?? true,
  }));
  void invalidateChatQueries(appQueryClient, canvasId);
}

/** Whoever was away when it happened finds the chat's stream refused. */
export async function leaveIfGone(chat: ChatOfCanvas): Promise<void> {
  try {
    await appQueryClient.fetchQuery(chatQueryOptions(chat.chatId));
  } catch (error) {
    if (isOutOfReach(error)) leaveChat(chat);
  }
}
