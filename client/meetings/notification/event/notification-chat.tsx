import type { Canvas } from "@/api/types";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { CanvasTextContext } from "@/client/chat/panel/cards/canvas-text-context";
import { CanvasChat } from "@/client/chat/panel/frame/canvas-chat";
import { useNotificationChat } from "./use-notification-chat";

interface NotificationChatProps {
  readonly canvas: Canvas;
  readonly onOpenCanvas: () => void;
}

/** Answers questions about a meeting on its card. */
export function NotificationChat({ canvas, onOpenCanvas }: NotificationChatProps) {
  const chat = useNotificationChat(canvas);
  if (!chat) return null;
  return (
    <div
      data-no-drag
      className="-mx-3 -mb-3 flex h-75 cursor-auto select-text flex-col border-border border-t"
    >
      <CanvasTextContext value={{ canvasNotVisible: true, onToggleCanvas: onOpenCanvas }}>
        <ChatComposerProvider canvasId={canvas.id} chatId={chat.id}>
          <CanvasChat canvas={canvas} chatId={chat.id} constrainHeight disableMessageEdits />
        </ChatComposerProvider>
      </CanvasTextContext>
    </div>
  );
}
