import { useQuery } from "@tanstack/react-query";
import type { ChatMode } from "@/api/types";
import { changeChatSetting } from "@/client/chat/store/change-chat-setting";
import { chatQueryOptions } from "@/client/core/queries/chats";

/** What the assistant may do in a chat, and the way to change it. */
export function useChatMode(chatId: string | undefined, canvasId: string) {
  const { data: answer } = useQuery({
    ...chatQueryOptions(chatId ?? ""),
    enabled: chatId !== undefined,
    // Whoever changes the chat writes it into the cache.
    staleTime: Number.POSITIVE_INFINITY,
  });
  const currentMode = answer?.data.mode;
  const updateChatMode = async (mode: ChatMode): Promise<void> => {
    if (chatId && currentMode) await changeChatSetting({ canvasId, chatId }, "mode", mode);
  };
  return {
    currentMode,
    updateChatMode,
    toggleChatMode: () => updateChatMode(currentMode === "read_write" ? "read_only" : "read_write"),
  };
}
