import { useComposerParts } from "@/client/chat/composer/composer-parts";
import { useAppEvent } from "@/client/core/api/app-events";

/**
 * Opens the credits of the chat in view when a menu beside the chats asks for them. Stands within
 * `ChatComposerProvider`, also while the composer over which they open isn't drawn.
 */
export function OpenChatUsage(): null {
  const { draft } = useComposerParts();
  useAppEvent("open-chat-usage", ({ chatId }) => {
    if (chatId === draft.chatId) draft.update({ isUsageOpen: true });
  });
  return null;
}
