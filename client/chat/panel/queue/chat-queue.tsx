import { useEffect, useState } from "react";
import type { QueuedMessage, QueuedMessageAction } from "@/api/types";
import { useChatComposer } from "@/client/chat/composer/chat-composer-context";
import { type ChatOfCanvas, updateChatState, useChatState } from "@/client/chat/store/canvas-states";
import { removeQueuedMessage } from "@/client/chat/store/optimistic-messages";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import { apiClient } from "@/client/core/api/api-client";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { nextReveal } from "./queue-rules";
import { QueuedMessageList } from "./queued-message-list";

const NONE: readonly QueuedMessage[] = [];
const NO_TIMES: Readonly<Record<string, number>> = {};

/** The queue of the chat in view. */
export function ChatQueue({ canvasId, chatId }: ChatOfCanvas) {
  const { editQueuedMessage } = useChatComposer();
  const queue = useChatState(canvasId, chatId, ({ queuedMessages }) => queuedMessages) ?? NONE;
  const times = useChatState(canvasId, chatId, (chat) => chat.queuedMessageRevealAtById) ?? NO_TIMES;
  const now = useRevealClock(queue, times);
  const shown = queue.filter(({ id }) => (times[id] ?? 0) <= now);

  const act = (action: QueuedMessageAction) => (message: QueuedMessage) =>
    void tellService(chatId, message, action).catch(showErrorToast);
  return (
    <QueuedMessageList
      queuedMessages={shown}
      onEdit={editQueuedMessage}
      onDelete={(message) => void withdraw({ canvasId, chatId }, message)}
      onForceSend={(message) => void sendNow({ canvasId, chatId }, message)}
      onInterrupt={act("interrupt")}
      onSteer={act("steer")}
      onUnsteer={act("unsteer")}
      onSkipResponse={act("skip_response")}
      onRestoreResponse={act("restore_response")}
      onSkipResponsesThrough={act("skip_responses_through")}
    />
  );
}

/** The time as far as the queue goes by it: it moves on when a held back message is due. */
function useRevealClock(queue: readonly QueuedMessage[], times: Readonly<Record<string, number>>): number {
  const [now, setNow] = useState(Date.now);
  const next = nextReveal(queue, times, now);
  useEffect(() => {
    if (next === undefined) return undefined;
    const timer = setTimeout(() => setNow(Math.max(next, Date.now())), next - Date.now());
    return () => clearTimeout(timer);
  }, [next]);
  return now;
}

async function tellService(
  chatId: string,
  { id }: QueuedMessage,
  action: QueuedMessageAction,
): Promise<void> {
  const { error } = await apiClient.POST("/chats/{chat_id}/queued_messages/{queued_message_id}/{action}", {
    params: { path: { chat_id: chatId, queued_message_id: id, action } },
  });
  if (error) throw error;
}

async function sendNow({ canvasId, chatId }: ChatOfCanvas, message: QueuedMessage): Promise<void> {
  const undo = canvasChatActions(canvasId).forceSendQueuedMessageOptimistically(chatId, message);
  try {
    await tellService(chatId, message, "force_send");
  } catch (error) {
    undo();
    showErrorToast(error);
  }
}

async function withdraw({ canvasId, chatId }: ChatOfCanvas, message: QueuedMessage): Promise<void> {
  try {
    const { error } = await apiClient.DELETE("/chats/{chat_id}/queued_messages/{queued_message_id}", {
      params: { path: { chat_id: chatId, queued_message_id: message.id } },
    });
    if (error) throw error;
    updateChatState(canvasId, chatId, (chat) => removeQueuedMessage(chat, message.id));
  } catch (error) {
    showErrorToast(error);
  }
}
