import { useEffect, useEffectEvent } from "react";
import { getChatState, updateChatState, useChatState } from "@/client/chat/store/canvas-states";
import type { HeldMessage } from "@/client/chat/store/chat-state";
import { forgetUnsentMessages } from "@/client/chat/store/chat-storage";
import { type ChatDraft, joinTexts } from "./chat-draft";
import { composerContentOf } from "./restore-message";
import { toSharePrompt } from "./share-prompt";

/** Takes the chat's first message over when something must be asked before it goes out. */
export function useHeldMessage(draft: ChatDraft): void {
  const { canvasId, chatId } = draft;
  const held = useChatState(canvasId, chatId, ({ heldMessage }) => heldMessage);
  const isShared = useChatState(canvasId, chatId, (chat) => chat.isShared) ?? false;
  const takeOver = useEffectEvent((waiting: HeldMessage) => {
    // Another view of the chat may have been quicker.
    if (getChatState(canvasId, chatId)?.heldMessage !== waiting) return;
    const { message, mode, missingAccess } = waiting;
    updateChatState(canvasId, chatId, (chat) => ({ ...chat, heldMessage: undefined }));
    const { text, selectedActions, attachments } = composerContentOf(message, canvasId);
    const own = draft.get();
    draft.attachments.set((current) => [...attachments, ...current]);
    draft.update({
      // What was typed since stays for the next message.
      text: joinTexts(text, own.text),
      selectedActions: [...selectedActions, ...own.selectedActions],
      responseMode: mode ?? own.responseMode,
      sharePrompt:
        missingAccess && toSharePrompt(missingAccess, { text, selectedActions, steer: false }, isShared),
    });
    draft.save();
    forgetUnsentMessages(chatId, [message.id]);
  });
  useEffect(() => {
    if (held) takeOver(held);
  }, [held]);
}
