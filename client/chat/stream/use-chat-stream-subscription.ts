import { useEffect } from "react";
import { followChat } from "./follow-chat";

/** Keeps a chat of the store live while the view is mounted. */
export function useChatStreamSubscription(canvasId: string, chatId: string | null | undefined): void {
  useEffect(() => (chatId ? followChat({ canvasId, chatId }) : undefined), [canvasId, chatId]);
}
