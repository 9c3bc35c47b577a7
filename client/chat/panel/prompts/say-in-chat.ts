import { newMessageId } from "@/client/chat/store/chat-message";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";

interface ChatPlace {
  readonly canvasId: string;
  readonly chatId: string;
}

/** Sends a text as the user's own message. Tells whether the service took it. */
export function sayInChat({ canvasId, chatId }: ChatPlace, text: string): Promise<boolean> {
  return canvasChatActions(canvasId).postCanvasMessage(chatId, {
    id: newMessageId(),
    created_at: new Date().toISOString(),
    role: "user",
    content: [{ type: "text", text }],
  });
}
