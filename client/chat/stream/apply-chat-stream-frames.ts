import { type ChatOfCanvas, updateChatState } from "@/client/chat/store/canvas-states";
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
  const options = { inlineChatChangeProposalsEnabled: isInlineChatChangeProposalsEnabled() };
  updateChatState(chat.canvasId, chat.chatId, (before) => {
    let state = frames.some(({ event }) => event === "history_end") ? withoutHistory(before) : before;
    for (const frame of frames) {
      const applied = applyChatStreamEvent(state, frame, options);
      state = applied.state;
      if (applied.effect) effects.push(applied.effect);
    }
    return state;
  });
  for (const effect of effects) runChatStreamEffect(chat, effect, stopFollowing);
}
