/*
 * Carries out what people do with a chat's tab: show, share, archive, bring back and delete.
 * Sharing and archiving go through one saving step that asks the service first, then moves the
 * view away if needed, then updates the cache and the chat's state. Archiving and deleting also
 * set a flag about unsent words before the request and undo it when the request fails. The view
 * has to leave a chat before the cache loses it, because the selected chat may be worked out from
 * cached data.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { SyntheticEvent } from "react";
import type { Chat } from "@/api/types";
import { syncChatSettings, updateChatState } from "@/client/chat/store/canvas-states";
import { forgetWords, keepWordsInChat, noteWords } from "@/client/chat/store/chat-storage";
import { useApiMutation } from "@/client/core/api/queries";
import { removeCachedChat, updateCachedChat } from "@/client/core/queries/chat-cache";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { useChatSelection } from "./use-chat-selection";

/** The actions of the tabs of a canvas's chats and of their menus. */
export function useChatTabActions(canvasId: string, nonArchivedChats: readonly Chat[]) {
  const queryClient = useQueryClient();
  const { showDestructiveAlert } = useAlert();
  const { selectChat, getSelectedChatId } = useChatSelection(canvasId);
  const change = useApiMutation("patch", "/chats/{chat_id}");
  const removal = useApiMutation("delete", "/chats/{chat_id}");

  /** Shows another chat in place of one that goes, before the caches forget which one was in view. */
  const leave = (chatId: string) => {
    // With chats a, b and c and a in view, removing a shows b, while removing c changes nothing.
    // The list may still hold the chat that goes, so it is skipped; with no other chat the id is
    // undefined and the default chat is shown.
    if (getSelectedChatId() === chatId) selectChat(nonArchivedChats.find(({ id }) => id !== chatId)?.id);
  };
  const leaveWords = (chatId: string, leavesWords: boolean | undefined) =>
    updateChatState(canvasId, chatId, (state) => ({ ...state, leavesWords }));
  // Answers whether the change was saved. Errors are shown here and not thrown on, so callers need
  // only look at the answer.
  const save = async (chatId: string, body: { archived: boolean } | { is_shared: boolean }) => {
    try {
      const { data } = await change.mutateAsync({ params: { path: { chat_id: chatId } }, body });
      // The service's answer decides, not the request: the view moves on only when the returned
      // chat has an archive time.
      if (data.archived_at) leave(chatId);
      updateCachedChat(queryClient, { chatId, canvasId, updater: (chat) => ({ ...chat, ...data }) });
      syncChatSettings(canvasId, data);
      return true;
    } catch (error) {
      showErrorToast(error);
      return false;
    }
  };

  return {
    onNavigateToChat: (chatId: string) => {
      // Choosing the tab already in view starts no navigation.
      if (chatId !== getSelectedChatId()) selectChat(chatId);
    },
    onToggleShared: async (event: SyntheticEvent, chat: Chat) => {
      event.stopPropagation();
      await save(chat.id, { is_shared: !chat.is_shared });
    },
    onArchiveChat: async (event: SyntheticEvent, chatId: string) => {
      event.stopPropagation();
      // What is being written in it waits there.
      leaveWords(chatId, false);
      // The words are kept only once the archiving is saved; a failure clears the flag, and the
      // chat goes on as before.
      if (await save(chatId, { archived: true })) keepWordsInChat({ canvasId, chatId });
      else leaveWords(chatId, undefined);
    },
    onUnarchiveChat: async (chatId: string) => {
      // On failure the chat stays archived and unselected, and save has already shown the error.
      if (!(await save(chatId, { archived: false }))) return;
      leaveWords(chatId, undefined);
      noteWords({ canvasId, chatId });
      selectChat(chatId);
    },
    onDeleteChat: async (event: SyntheticEvent, chat: Chat) => {
      event.stopPropagation();
      const isConfirmed = await showDestructiveAlert(`Delete ${chat.title || "chat"}?`, {
        description: "This action cannot be undone.",
      });
      // Nothing has been changed up to here, so a declined question needs no undoing.
      if (!isConfirmed) return;
      // What was being written in it goes too.
      leaveWords(chat.id, false);
      try {
        await removal.mutateAsync({ params: { path: { chat_id: chat.id } } });
      } catch (error) {
        leaveWords(chat.id, undefined);
        showErrorToast(error);
        return;
      }
      // Runs only after the service has deleted the chat, since forgotten words could not be
      // brought back after a failure.
      forgetWords({ canvasId, chatId: chat.id });
      showSuccessToast("Chat deleted");
      leave(chat.id);
      removeCachedChat(queryClient, { chatId: chat.id, canvasId });
    },
  };
}
