import type { Chat } from "@/api/types";
import type { MessagePart } from "@/client/core/chat/message-part";
import type { ChatState } from "./chat-state";
import { readFailedMessage, readUnsentMessages } from "./chat-storage";

/**
 * A chat before its stream has told anything. With a first message that is about to be posted, the assistant counts
 * as working from the start.
 */
export function createChatState(chat: Chat, initialMessages: readonly MessagePart[] = []): ChatState {
  return {
    ...chat,
    isLoading: initialMessages.length > 0,
    mode: chat.mode ?? "read_write",
    model: chat.model ?? null,
    isShared: chat.is_shared,
    failedMessage: readFailedMessage(chat.id),
    unsentMessages: readUnsentMessages(chat.id),
    messages: [],
    pendingMessages: [],
    queuedMessages: [],
    queuedMessageRevealAtById: {},
    isInterrupting: false,
    isCompacting: false,
    events: [],
    resourceEvents: [],
    executionResultEventsByToolUseId: {},
  };
}
