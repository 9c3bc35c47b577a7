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
    <div className="flex h-5 min-w-0 shrink-0 items-center justify-between gap-2 px-1">
      {/* The controls beside it would be read out with each change, and who is typing again and again. */}
      <span
        role="status"
        className={
          chat.isReconnecting
            ? "text-[10px] text-warning-subtle-foreground"
            : "truncate text-secondary-foreground text-xs"
        }
      >
        {chat.isReconnecting ? "Reconnecting to chat..." : chatPrivacyNote(chat, canEditCanvas)}
      </span>
      {!chat.isReconnecting && trailing}
    </div>
  );
}
