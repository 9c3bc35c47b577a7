import { useState } from "react";
import { useChatState } from "@/client/chat/store/canvas-states";
import { useChatStreamSubscription } from "@/client/chat/stream/use-chat-stream-subscription";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { preloadMarkdown } from "@/client/kit/markdown/markdown";
import type { CanvasChatsProps } from "./canvas-chats";
import { ChatPane } from "./chat-pane";

/** More than a quarter of the page's code, and nothing that the document needs. */
const canvasChats = lateModule(async () => {
  // Messages that are there before it would be drawn twice, first as they were written.
  const [chats] = await Promise.all([import("./canvas-chats"), preloadMarkdown()]);
  return chats;
});

interface CanvasChatSideProps extends CanvasChatsProps {
  /** Whether the chats may be drawn yet: the page's text comes first. */
  readonly isWanted: boolean;
}

/** The chats of a canvas, which are drawn after its text. */
export function CanvasChatSide({ isWanted, ...props }: CanvasChatSideProps) {
  const [wasWanted, setWasWanted] = useState(isWanted);
  if (isWanted && !wasWanted) setWasWanted(true);
  // Before the page knows its width, the chats may turn out to have no room.
  const isNeeded = wasWanted || (!props.collapsed && props.width !== undefined);
  return isNeeded ? <LateChats {...props} isWanted={wasWanted} /> : <ChatsToCome {...props} />;
}

/** The code and the newest messages are on their way while the text still is. */
function LateChats({ isWanted, ...props }: CanvasChatSideProps) {
  const { canvas, chatId, collapsed } = props;
  const knownId = useChatState(canvas.id, chatId ?? "", ({ id }) => id);
  useChatStreamSubscription(canvas.id, collapsed ? null : knownId);
  const chats = useLateModule(canvasChats);
  return chats && isWanted ? <chats.CanvasChats {...props} /> : <ChatsToCome {...props} />;
}

/** Keeps the shape of the chats' side. */
function ChatsToCome({ collapsed, width }: CanvasChatsProps) {
  return (
    <ChatPane collapsed={collapsed} width={width}>
      <div className="h-11 shrink-0 border-border border-b" />
    </ChatPane>
  );
}
