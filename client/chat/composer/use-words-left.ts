import { type RefObject, useEffect, useEffectEvent } from "react";
import { getChatState, updateChatState, useCanvasPart } from "@/client/chat/store/canvas-states";
import type { CanvasChatState } from "@/client/chat/store/chat-state";
import { readChatsWithWords } from "@/client/chat/store/chat-storage";
import { takeOverUnsentMessages } from "@/client/chat/store/unsent-messages";
import { isOutOfReach } from "@/client/core/api/api-error";
import { appQueryClient } from "@/client/core/api/queries";
import { isChatArchived } from "@/client/core/queries/chat-lists";
import { chatQueryOptions } from "@/client/core/queries/chats";
import type { ChatDraft, ChatDrafts } from "./chat-draft";
import { focusComposerOf } from "./composer-focus";

/**
 * What was being written in a chat that somebody else deleted, archived or made private goes on in the chat that comes
 * into view instead, also when this window was closed meanwhile.
 */
export function useWordsLeft(
  drafts: ChatDrafts,
  draft: ChatDraft,
  inputRef: RefObject<HTMLElement | null>,
  focus: () => boolean,
): void {
  const { canvasId, chatId } = draft;
  const leftId = useCanvasPart(canvasId, (canvas) => findChatLeft(canvas, chatId));

  const takeOver = useEffectEvent((fromId: string) => {
    updateChatState(canvasId, fromId, (chat) => ({ ...chat, leavesWords: false }));
    takeOverUnsentMessages(canvasId, fromId, chatId);
    if (!draft.takeOver(drafts.of(canvasId, fromId))) return;
    // Whoever was writing goes on writing, behind the words that are about to be drawn.
    queueMicrotask(() => {
      const isWriting = [document.body, inputRef.current].includes(document.activeElement as HTMLElement);
      if (isWriting && !focus()) focusComposerOf(chatId);
    });
  });
  useEffect(() => {
    if (leftId && chatId) takeOver(leftId);
  }, [leftId, chatId]);

  useEffect(() => {
    if (!chatId) return undefined;
    let isInView = true;
    const written = new Set([...readChatsWithWords(canvasId), ...drafts.writtenIn(canvasId)]);
    written.delete(chatId);
    const look = async () => {
      for (const fromId of written) {
        // Its writer closed it, with all that stands in it.
        if (getChatState(canvasId, fromId)?.leavesWords === false) continue;
        const isGone = await isClosed(fromId);
        if (!isInView) return;
        if (isGone) takeOver(fromId);
      }
    };
    void look();
    return () => {
      isInView = false;
    };
  }, [drafts, canvasId, chatId]);
}

/** Asks the service only about chats that may have changed since they were read. */
async function isClosed(chatId: string): Promise<boolean> {
  const options = { ...chatQueryOptions(chatId), staleTime: Number.POSITIVE_INFINITY };
  // The page may just have been refused it, and still have what it read before.
  if (isOutOfReach(appQueryClient.getQueryState(options.queryKey)?.error)) return true;
  try {
    return isChatArchived((await appQueryClient.fetchQuery(options)).data);
  } catch (error) {
    // While the service is away nobody knows: the words wait.
    return isOutOfReach(error);
  }
}

function findChatLeft({ chats }: CanvasChatState, chatId: string): string | undefined {
  return Object.values(chats).find((chat) => chat.leavesWords && chat.id !== chatId)?.id;
}
