import { useEffect, useEffectEvent } from "react";
import { updateChatState, useCanvasPart } from "@/client/chat/store/canvas-states";
import type { CanvasChatState } from "@/client/chat/store/chat-state";
import { takeOverUnsentMessages } from "@/client/chat/store/unsent-messages";
import type { ChatDraft, ChatDrafts } from "./chat-draft";
import { focusComposerOf } from "./composer-focus";

/** What was being written in a chat that somebody else deleted goes on in the chat that comes into view instead. */
export function useWordsLeft(drafts: ChatDrafts, draft: ChatDraft, focus: () => boolean): void {
  const { canvasId, chatId } = draft;
  const leftId = useCanvasPart(canvasId, (canvas) => findChatLeft(canvas, chatId));

  const takeOver = useEffectEvent((fromId: string) => {
    updateChatState(canvasId, fromId, (chat) => ({ ...chat, leavesWords: false }));
    takeOverUnsentMessages(canvasId, fromId, chatId);
    if (!draft.takeOver(drafts.of(canvasId, fromId))) return;
    // Whoever was writing goes on writing.
    if (document.activeElement === document.body && !focus()) focusComposerOf(chatId);
  });
  useEffect(() => {
    if (leftId && chatId) takeOver(leftId);
  }, [leftId, chatId]);
}

function findChatLeft({ chats }: CanvasChatState, chatId: string): string | undefined {
  return Object.values(chats).find((chat) => chat.leavesWords && chat.id !== chatId)?.id;
}
