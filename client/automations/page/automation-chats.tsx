import type { Canvas, Chat } from "@/api/types";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { CanvasChat } from "@/client/chat/panel/frame/canvas-chat";
import { OpenChatUsage } from "@/client/chat/panel/usage/open-chat-usage";

export interface AutomationChatsProps {
  readonly canvas: Canvas;
  readonly chats: readonly Chat[];
  readonly chatId: string | undefined;
}

/** The chats in which an automation is talked over. */
export function AutomationChats({ canvas, chats, chatId }: AutomationChatsProps) {
  return (
    <ChatComposerProvider canvasId={canvas.id} chatId={chatId}>
      <OpenChatUsage />
      <CanvasChat canvas={canvas} chats={chats} chatId={chatId} className="flex-1" constrainHeight />
    </ChatComposerProvider>
  );
}
