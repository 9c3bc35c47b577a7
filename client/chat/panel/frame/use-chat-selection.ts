import { useRouter } from "@tanstack/react-router";
import type { CanvasRouteSearch } from "@/client/chat/route/canvas-route-search";
import { appQueryClient } from "@/client/core/api/queries";
import { findCachedChat } from "@/client/core/queries/chat-cache";
import { chatQueryOptions, defaultChatQueryOptions, openDefaultChat } from "@/client/core/queries/chats";

/** Reads and changes which of a canvas's chats is in view. */
export function useChatSelection(canvasId: string) {
  const router = useRouter();
  const isOpen = () => {
    const params: { canvasId?: string; workflowId?: string } = router.state.matches.at(-1)?.params ?? {};
    return (params.workflowId ?? params.canvasId) === canvasId;
  };
  return {
    /** The selected chat at this moment, which may be long after the view was drawn. */
    getSelectedChatId: (): string | undefined => {
      const { chatId }: CanvasRouteSearch = router.state.location.search;
      const answer = appQueryClient.getQueryData(defaultChatQueryOptions(canvasId).queryKey);
      return chatId ?? (answer && openDefaultChat(answer)?.id);
    },
    /**
     * Shows a chat, the default one without an id. A late call doesn't bring back people who have gone to another page.
     */
    selectChat: (chatId: string | undefined): void => {
      if (!isOpen()) return;
      if (chatId) keepForPage(canvasId, chatId);
      void router.navigate({
        to: ".",
        search: (search: CanvasRouteSearch) => ({ ...search, chatId }),
        // Else the router would scroll the new chat, and the tabs, to where the old one was.
        resetScroll: false,
      });
    },
  };
}

/** The page waits for the record of its chat, which the list of chats has already. */
function keepForPage(canvasId: string, chatId: string): void {
  const known = findCachedChat(appQueryClient, { canvasId, chatId });
  if (!known || known.source === "detail") return;
  appQueryClient.setQueryData(chatQueryOptions(chatId).queryKey, { data: known.chat });
}
