/*
 * Brings a batch of stream frames into the store as a single update, then settles what lies
 * outside the chat's state. Unsent ids and the failure are read before and after that update, and
 * the difference decides what is written to chat storage. Effects come last, so they find a store
 * that already holds the whole batch.
 */
import { type ChatOfCanvas, getChatState, updateChatState } from "@/client/chat/store/canvas-states";
import type { FailedMessage } from "@/client/chat/store/chat-state";
import { forgetUnsentMessages, storeFailedMessage } from "@/client/chat/store/chat-storage";
import { isInlineChatChangeProposalsEnabled } from "@/client/core/features/features-store";
import { applyChatStreamEvent } from "./apply-chat-stream-event";
import { withoutHistory } from "./chat-history";
import type { ChatStreamEffect } from "./chat-stream-effect";
import type { ChatStreamFrame } from "./chat-stream-event";
import { runChatStreamEffect } from "./run-chat-stream-effect";

/** Folds what has arrived into the chat in one change of the store, then does what the events ask for. */
export function applyChatStreamFrames(
  chat: ChatOfCanvas,
  frames: readonly ChatStreamFrame[],
  stopFollowing: () => void,
): void {
  const effects: ChatStreamEffect[] = [];
  const unsentBefore = unsentIds(chat);
  const failureBefore = failureOf(chat);
  const options = { inlineChatChangeProposalsEnabled: isInlineChatChangeProposalsEnabled() };
  updateChatState(chat.canvasId, chat.chatId, (before) => {
    // A batch with history_end carries the history anew. The old one is dropped inside the same
    // update, so no view sees the chat empty in between.
    let state = frames.some(({ event }) => event === "history_end") ? withoutHistory(before) : before;
    for (const frame of frames) {
      const applied = applyChatStreamEvent(state, frame, options);
      state = applied.state;
      if (applied.effect) effects.push(applied.effect);
    }
    return state;
  });
  const unsent = new Set(unsentIds(chat));
  // With a and b unsent before and only b after, a has arrived and its stored copy can go.
  const arrived = unsentBefore.filter((id) => !unsent.has(id));
  if (arrived.length > 0) forgetUnsentMessages(chat.chatId, arrived);
  const failure = failureOf(chat);
  // Compared by identity: an untouched failure costs no write, and one that was cleared is stored
  // as null.
  if (failure !== failureBefore) storeFailedMessage(chat.chatId, failure ?? null);
  for (const effect of effects) runChatStreamEffect(chat, effect, stopFollowing);
}

function failureOf({ canvasId, chatId }: ChatOfCanvas): FailedMessage | undefined {
  return getChatState(canvasId, chatId)?.failedMessage;
}

function unsentIds({ canvasId, chatId }: ChatOfCanvas): string[] {
  return getChatState(canvasId, chatId)?.unsentMessages.map(({ message }) => message.id) ?? [];
}
