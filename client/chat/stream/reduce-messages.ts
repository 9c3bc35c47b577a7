import { type ChatMessage, upsertChatMessage } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import {
  findOptimisticCopy,
  removeOptimisticMessage,
  removeQueuedMessage,
} from "@/client/chat/store/optimistic-messages";

/** A message that the service has: it takes the place of what was shown of it until now. */
export function applyMessageCommit(
  state: ChatState,
  message: ChatMessage,
  eventName: "history_message" | "message_commit",
): ChatState {
  const others = message.role === "user" ? withoutOptimisticCopy(state, message) : state;
  const pending = state.pendingMessages.find(({ id }) => id === message.id);
  const complete = withNewestReactions(state, withStreamedResults(message, pending));
  const next: ChatState = {
    ...others,
    messages: upsertChatMessage(others.messages, complete),
    pendingMessages: pending
      ? state.pendingMessages.filter((other) => other !== pending)
      : state.pendingMessages,
    isLoading: others.isLoading && !(eventName === "message_commit" && endsTurn(message)),
  };
  return message.queued_message_id ? removeQueuedMessage(next, message.queued_message_id) : next;
}

function withoutOptimisticCopy(state: ChatState, message: ChatMessage): ChatState {
  const copyId = findOptimisticCopy(state, message);
  return copyId ? removeOptimisticMessage(state, copyId) : state;
}

/** Results of tools may have arrived by the stream alone. */
function withStreamedResults(message: ChatMessage, pending: ChatMessage | undefined): ChatMessage {
  const results = pending?.content.filter((block) => block.type === "tool_result") ?? [];
  const missing = results.filter(
    (result) =>
      !message.content.some(
        (block) => block.type === "tool_result" && block.tool_use_id === result.tool_use_id,
      ),
  );
  return missing.length > 0 ? { ...message, content: [...message.content, ...missing] } : message;
}

/** Somebody may have reacted while the message was on its way. */
function withNewestReactions({ events }: ChatState, message: ChatMessage): ChatMessage {
  if (!message.can_react) return message;
  let newest = message;
  for (const { data } of events) {
    if (data.type !== "message_reactions_updated" || data.message_id !== message.id) continue;
    const { reactions, reactions_version } = data;
    if (reactions_version > (newest.reactions_version ?? 0)) {
      newest = { ...message, reactions, reactions_version };
    }
  }
  return newest;
}

/** An answer in words is the last of its turn; one that only calls tools goes on with their results. */
function endsTurn({ role, content }: ChatMessage): boolean {
  if (role !== "assistant") return false;
  const hasText = content.some((block) => block.type === "text" && block.text.trim() !== "");
  return hasText || !content.some((block) => block.type === "tool_use");
}
