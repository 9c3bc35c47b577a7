import { useAtom } from "jotai";
import { useEffect } from "react";
import { useComposerParts } from "@/client/chat/composer/composer-parts";
import { chatWithWantedUsage } from "./wanted-usage";

/**
 * Opens the credits of the chat in view once something beside the chats asks for them. Stands within
 * `ChatComposerProvider`, also while the composer over which they open isn't drawn.
 */
export function OpenChatUsage(): null {
  const { draft } = useComposerParts();
  const [wantedId, setWantedId] = useAtom(chatWithWantedUsage);
  useEffect(() => {
    if (wantedId === null || wantedId !== draft.chatId) return;
    setWantedId(null);
    draft.update({ isUsageOpen: true });
  }, [wantedId, setWantedId, draft]);
  return null;
}
