import type { ChatMode } from "@/api/types";
import { useChatState } from "@/client/chat/store/canvas-states";
import { changeChatSetting } from "@/client/chat/store/change-chat-setting";

/** What the assistant may do in a chat, and the way to change it. */
export function useChatMode(chatId: string | undefined, canvasId: string) {
  // Not from the cached chat: read again before the service has heard of a choice, it would show the earlier one.
  const currentMode = useChatState(canvasId, chatId ?? "", (chat) => chat.mode);
  const updateChatMode = async (mode: ChatMode): Promise<void> => {
    if (chatId && currentMode) await changeChatSetting({ canvasId, chatId }, "mode", mode);
  };
  return {
    currentMode,
    updateChatMode,
    toggleChatMode: () => updateChatMode(currentMode === "read_write" ? "read_only" : "read_write"),
  };
}
