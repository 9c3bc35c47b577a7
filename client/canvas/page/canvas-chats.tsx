import type { Canvas, Chat } from "@/api/types";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { CanvasChat } from "@/client/chat/panel/frame/canvas-chat";
import { ChatPane, type ChatPaneProps } from "./chat-pane";

export interface CanvasChatsProps extends Omit<ChatPaneProps, "children"> {
  readonly canvas: Canvas;
  readonly chats: readonly Chat[];
  readonly chatId: string | undefined;
}

/** A canvas's chats. What somebody writes and uploads there stays when their pane is closed. */
export function CanvasChats({ canvas, chats, chatId, ...pane }: CanvasChatsProps) {
  return (
    <ChatComposerProvider canvasId={canvas.id} chatId={chatId}>
      <ChatPane {...pane}>
        <CanvasChat canvas={canvas} chats={chats} chatId={chatId} className="flex-1" constrainHeight />
      </ChatPane>
    </ChatComposerProvider>
  );
}
