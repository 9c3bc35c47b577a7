import { useState } from "react";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { CanvasChatsProps } from "./canvas-chats";
import { ChatPane } from "./chat-pane";

/** More than a quarter of the page's code, and nothing that the document needs. */
const canvasChats = lateModule(() => import("./canvas-chats"));

interface CanvasChatSideProps extends CanvasChatsProps {
  /** Whether the chats' turn has come: what somebody came for is drawn first. */
  readonly isWanted: boolean;
}

/** The chats of a canvas, which come after its text. */
export function CanvasChatSide({ isWanted, ...props }: CanvasChatSideProps) {
  const [wasWanted, setWasWanted] = useState(isWanted);
  if (isWanted && !wasWanted) setWasWanted(true);
  return wasWanted ? <LateChats {...props} /> : <ChatsToCome {...props} />;
}

function LateChats(props: CanvasChatsProps) {
  const chats = useLateModule(canvasChats);
  return chats ? <chats.CanvasChats {...props} /> : <ChatsToCome {...props} />;
}

/** Keeps the shape of the chats' side. */
function ChatsToCome({ collapsed, width }: CanvasChatsProps) {
  return (
    <ChatPane collapsed={collapsed} width={width}>
      <div className="h-11 shrink-0 border-border border-b" />
    </ChatPane>
  );
}
