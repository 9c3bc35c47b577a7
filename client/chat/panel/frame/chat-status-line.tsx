import type { ReactNode } from "react";
import { chatPrivacyNote } from "@/client/chat/store/chat-modes";
import type { ChatState } from "@/client/chat/store/chat-state";

interface ChatStatusLineProps {
  readonly chat: Pick<ChatState, "mode" | "isReconnecting">;
  /** Whether the reader may change the canvas themselves. */
  readonly canEditCanvas: boolean;
  /** Controls at the end of the line. */
  readonly trailing?: ReactNode;
}

/** Says below the composer what the assistant may do, or that the chat has lost its connection. */
export function ChatStatusLine({ chat, canEditCanvas, trailing }: ChatStatusLineProps) {
  return (
    <div role="status" className="flex h-5 min-w-0 shrink-0 items-center justify-between gap-2 px-1">
      {chat.isReconnecting ? (
        <span className="text-[10px] text-warning-subtle-foreground">Reconnecting to chat...</span>
      ) : (
        <>
          <span className="truncate text-secondary-foreground text-xs">
            {chatPrivacyNote(chat, canEditCanvas)}
          </span>
          {trailing}
        </>
      )}
    </div>
  );
}
