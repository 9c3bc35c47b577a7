import { getRouteApi } from "@tanstack/react-router";
import type { Canvas } from "@/api/types";
import { CanvasChat } from "@/client/chat/panel/frame/canvas-chat";
import { type CanvasRouteChat, useCanvasRouteChat } from "@/client/chat/route/use-canvas-route-chat";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { useInitializeCanvas } from "@/client/chat/route/use-initialize-canvas";
import { ResizableSidebar } from "@/client/kit/panels/resizable-sidebar";
import { CanvasDocument } from "./canvas-document";

const CHAT_WIDTH_PX = 440;

const route = getRouteApi("/m/$canvasId");

/** The page of one canvas: its document, and the chats beside it. */
export function CanvasPage() {
  const { canvasId } = route.useParams();
  return (
    <div key={canvasId} className="flex min-h-0 flex-1">
      <div className="flex min-w-0 flex-1 flex-col">
        <CanvasDocument canvasId={canvasId} />
      </div>
      <Chats />
    </div>
  );
}

function Chats() {
  const { canvas, ...routeChat } = useCanvasRouteChat("/m/$canvasId");
  // A canvas that others shared by a link alone has a text, but no chats for its readers.
  if (!canvas || canvas.type === "shared") return null;
  return <ChatSide canvas={canvas} {...routeChat} />;
}

interface ChatSideProps extends Omit<CanvasRouteChat, "canvas"> {
  readonly canvas: Canvas;
}

function ChatSide({ canvas, chat, chats, navigationData }: ChatSideProps) {
  const { chatId } = useCurrentCanvas();
  useInitializeCanvas({ canvas, chat, ...navigationData });
  return (
    <ResizableSidebar
      side="left"
      storageKey="canvas-chat-width"
      defaultWidth={CHAT_WIDTH_PX}
      className="border-border border-l"
    >
      <CanvasChat canvas={canvas} chats={chats} chatId={chatId} />
    </ResizableSidebar>
  );
}
