import { isLocalMessageId } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import { isSyntheticMessageId } from "@/client/chat/store/event-messages";
import { compareByCreatedAt } from "@/client/core/chat/message-order";

/** The newest thing that the chat has from the service; nothing while its history has still to be loaded. */
export function resumeCursor({ historyCursor, messages, events }: ChatState): string | null {
  if (historyCursor === undefined) return null;
  const message = messages.findLast(({ id }) => !isLocalMessageId(id) && !isSyntheticMessageId(id));
  const event = events.at(-1);
  if (!message || !event) return (message ?? event)?.id ?? null;
  return compareByCreatedAt(message, event) > 0 ? message.id : event.id;
}

/** The chat before its history is read anew: only what the service doesn't know yet stays. */
export function withoutHistory(state: ChatState): ChatState {
  return {
    ...state,
    messages: state.messages.filter(({ id }) => isLocalMessageId(id)),
    pendingMessages: [],
    queuedMessages: state.queuedMessages.filter(({ id }) => isLocalMessageId(id)),
    events: [],
    resourceEvents: [],
    executionResultEventsByToolUseId: {},
  };
}
