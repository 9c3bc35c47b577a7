/*
 * Shows a queued message as sent at once and hands the caller an undo. Both steps change the state
 * as it stands when they run, so what arrives in between is kept.
 */
import type { QueuedMessage } from "@/api/types";
import { type ChatOfCanvas, getChatState, updateChatState } from "./canvas-states";
import { type ChatMessage, newMessageId } from "./chat-message";
import { removeQueuedMessage } from "./optimistic-messages";

/** Moves a waiting message into the transcript before the service does. Gives the function that takes it back. */
export function forceSendOptimistically(
  { canvasId, chatId }: ChatOfCanvas,
  entry: QueuedMessage,
): () => void {
  // Read before the update below, which overwrites isLoading and queueHaltedAt; the undo needs
  // their earlier values.
  const before = getChatState(canvasId, chatId);
  // The undo finds the copy by this new local id, while queued_message_id still names the queue
  // entry.
  const copy: ChatMessage = { ...entry.message, id: newMessageId(), queued_message_id: entry.id };
  updateChatState(canvasId, chatId, (chat) => ({
    ...removeQueuedMessage(chat, entry.id),
    isLoading: chat.isLoading || entry.will_run_agent === true,
    messages: [...chat.messages, copy],
    pendingMessages: [],
    failedMessage: undefined,
    queueHaltedAt: null,
  }));
  // The update above emptied pendingMessages, so a reply found there now began since and keeps
  // isLoading on.
  return () =>
    updateChatState(canvasId, chatId, (chat) => ({
      ...chat,
      isLoading: chat.isLoading && (before?.isLoading === true || chat.pendingMessages.length > 0),
      messages: chat.messages.filter(({ id }) => id !== copy.id),
      queuedMessages: chat.queuedMessages.some(({ id }) => id === entry.id)
        ? chat.queuedMessages
        : [...chat.queuedMessages, entry],
      queuedMessageRevealAtById: { ...chat.queuedMessageRevealAtById, [entry.id]: 0 },
      queueHaltedAt: before?.queueHaltedAt ?? null,
    }));
}
