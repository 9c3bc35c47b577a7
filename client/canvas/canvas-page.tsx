import { getRouteApi } from "@tanstack/react-router";
import { type ReactNode, useState } from "react";
import type { Canvas } from "@/api/types";
import { CanvasChat } from "@/client/chat/panel/frame/canvas-chat";
import { type CanvasRouteChat, useCanvasRouteChat } from "@/client/chat/route/use-canvas-route-chat";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { useInitializeCanvas } from "@/client/chat/route/use-initialize-canvas";
import { useMediaQuery } from "@/client/core/ui/use-media-query";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { cn } from "@/client/kit/cn";
import { ResizableSidebar } from "@/client/kit/panels/resizable-sidebar";
import { CanvasDocument } from "./canvas-document";
import { type CanvasSide, CanvasSideSwitch } from "./canvas-side-switch";
import { DeletedCanvasNotice, useIsCanvasDeleted } from "./deleted-canvas-notice";

const CHAT_WIDTH_PX = 440;
const LARGEST_CHAT_WIDTH_PX = 900;
/** Below this width of the window a document beside a chat has too little room to be read. */
const ROOM_FOR_BOTH_PX = 1000;

const route = getRouteApi("/m/$canvasId");

/** The page of one canvas: its document, and the chats beside it. */
export function CanvasPage() {
  const { canvasId } = route.useParams();
  return <CanvasSides key={canvasId} canvasId={canvasId} />;
}

/** Where there is no room for both, one side of the canvas shows at a time. The other goes on out of sight. */
function CanvasSides({ canvasId }: { readonly canvasId: string }) {
  const { canvas, ...routeChat } = useCanvasRouteChat("/m/$canvasId");
  const isDeleted = useIsCanvasDeleted(canvasId);
  const hasRoomForBoth = useMediaQuery(`(min-width: ${ROOM_FOR_BOTH_PX}px)`);
  const [chosenSide, setChosenSide] = useState<CanvasSide>();
  // A canvas that others shared by a link alone has a text, but no chats for its readers. Of a deleted one the text is left.
  const hasChats = canvas !== undefined && canvas.type !== "shared" && !isDeleted;
  const side = chosenSide ?? (canvas?.canvas_type === "chat" ? "chat" : "document");
  const showsOne = hasChats && !hasRoomForBoth;
  const sideSwitch = showsOne && <CanvasSideSwitch side={side} onSideChange={setChosenSide} />;

  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {isDeleted && <DeletedCanvasNotice canvasId={canvasId} />}
      <div className="flex min-h-0 flex-1">
        <div className={cn("flex min-w-0 flex-1 flex-col", showsOne && side === "chat" && "hidden")}>
          <CanvasDocument canvasId={canvasId} actions={sideSwitch} />
        </div>
        {hasChats && (
          <ResizableSidebar
            side="left"
            storageKey="canvas-chat-width"
            defaultWidth={CHAT_WIDTH_PX}
            maxWidth={LARGEST_CHAT_WIDTH_PX}
            maxWidthRatio={0.4}
            unconstrained={showsOne}
            className={cn(
              "flex flex-col",
              !showsOne && "border-border border-l",
              showsOne && side === "document" && "hidden",
            )}
          >
            {sideSwitch && <ChatHeader>{sideSwitch}</ChatHeader>}
            <Chats canvas={canvas} {...routeChat} />
          </ResizableSidebar>
        )}
      </div>
    </div>
  );
}

function ChatHeader({ children }: { readonly children: ReactNode }) {
  return (
    <PageHeader>
      <PageHeaderTitle>Chat</PageHeaderTitle>
      {children}
    </PageHeader>
  );
}

interface ChatsProps extends Omit<CanvasRouteChat, "canvas"> {
  readonly canvas: Canvas;
}

function Chats({ canvas, chat, chats, navigationData }: ChatsProps) {
  const { chatId } = useCurrentCanvas();
  useInitializeCanvas({ canvas, chat, ...navigationData });
  return <CanvasChat canvas={canvas} chats={chats} chatId={chatId} className="flex-1" constrainHeight />;
}
