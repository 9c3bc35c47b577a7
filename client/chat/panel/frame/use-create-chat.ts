/*
 * Creates a chat on a canvas, records it in the query cache and the canvas's state, and brings it
 * into view unless somebody is writing in another composer. What is typed meanwhile is followed
 * from before the request, and success and failure both end that.
 */
import { useQueryClient } from "@tanstack/react-query";
import { focusComposerOf, isInComposer } from "@/client/chat/composer/composer-focus";
import { addChatToCanvasState } from "@/client/chat/store/canvas-states";
import { useApiMutation } from "@/client/core/api/queries";
import { upsertCachedChat } from "@/client/core/queries/chat-cache";
import { typeAhead } from "@/client/core/ui/type-ahead";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useChatSelection } from "./use-chat-selection";

/** Begins a chat on a canvas and shows it. */
export function useCreateChat(canvasId: string) {
  const queryClient = useQueryClient();
  const { selectChat } = useChatSelection(canvasId);
  const { mutateAsync, isPending } = useApiMutation("post", "/chats");

  /** Answers whether the chat was created. */
  const create = async (isShared: boolean): Promise<boolean> => {
    // Begun before the request, so that it spans the whole wait.
    const typing = typeAhead();
    try {
      const body = { canvas_id: canvasId, mode: "read_write", is_shared: isShared } as const;
      const { data: chat } = await mutateAsync({ body });
      // Comes before selectChat, which looks for the chat's record in this cache to spare the page
      // a wait.
      upsertCachedChat(queryClient, { chat, canvasId });
      addChatToCanvasState(canvasId, chat);
      if (typing.isWritingElsewhere()) {
        typing.end();
        // In place of the chat in which somebody is writing it would take the field away.
        if (!isInComposer(document.activeElement)) selectChat(chat.id);
        // Still true though the chat may not be shown: it exists, and a false would make the menu
        // take the focus.
        return true;
      }
      typing.handOver();
      focusComposerOf(chat.id);
      selectChat(chat.id);
      typing.endSoon();
      return true;
    } catch (error) {
      typing.end();
      showErrorToast(error);
      return false;
    }
  };
  return {
    isPending,
    createPrivateChat: () => create(false),
    createSharedChat: () => create(true),
  };
}
