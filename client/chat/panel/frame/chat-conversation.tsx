/*
 * Lays out one chat inside an area that takes dropped files: the messages, with a failed one as
 * the list's child, fill the height, and the queue, the composer and the status line keep their
 * place below. Dropped files go to the `uploadFiles` of the composer's context. `CanvasChat`
 * renders this with the chat's id as key, so a drag begun in one chat leaves no state behind in
 * the next.
 */
import { type ComponentProps, useRef, useState } from "react";
import type { Canvas } from "@/api/types";
import { ChatComposer } from "@/client/chat/composer/chat-composer";
import { useChatComposer } from "@/client/chat/composer/chat-composer-context";
import { ChatTypingIndicator } from "@/client/chat/composer/chat-typing-indicator";
import { ChatMessageList } from "@/client/chat/panel/messages/chat-message-list";
import { ChatFailure } from "@/client/chat/panel/queue/chat-failure";
import { ChatQueue } from "@/client/chat/panel/queue/chat-queue";
import { useChatState } from "@/client/chat/store/canvas-states";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { useRoomBelowToasts } from "@/client/kit/feedback/use-room-below-toasts";
import { FilesDropArea } from "@/client/kit/files/files-drop-area";
import { ChatModeSwitch } from "./chat-mode-switch";
import { ChatStatusLine } from "./chat-status-line";
import { useOlderChatHistory } from "./use-older-chat-history";

/**
 * Attributes of a div go to the element inside the drop area. `CanvasChat` hands over the tab
 * panel's role, id and label this way when the chats stand as tabs. Children are left out because
 * the component fills the div itself.
 */
interface ChatConversationProps extends Omit<ComponentProps<"div">, "children"> {
  readonly canvas: Canvas;
  readonly chatId: string;
  readonly disableMessageEdits: boolean;
}

/** One chat: what was said, what waits to be said, and where the next message is written. */
export function ChatConversation({ canvas, chatId, disableMessageEdits, ...region }: ChatConversationProps) {
  const { uploadFiles } = useChatComposer();
  // Marks the whole block of queue, composer and status line, so what `useRoomBelowToasts` is
  // given covers all three and not just the text field.
  const writing = useRef<HTMLDivElement>(null);
  useRoomBelowToasts(writing);
  const [isDraggingFile, setIsDraggingFile] = useState(false);
  const olderHistory = useOlderChatHistory(canvas.id, chatId);
  const failure = useChatState(canvas.id, chatId, (chat) => chat.failedMessage);
  const place = { canvasId: canvas.id, chatId };
  return (
    <FilesDropArea
      isDraggingFile={isDraggingFile}
      setIsDraggingFile={setIsDraggingFile}
      onFileUpload={uploadFiles}
      className="min-h-0 flex-1"
    >
      <div {...region} className="flex h-full flex-col">
        <ChatMessageList {...{ canvas, chatId, olderHistory, disableMessageEdits }}>
          {failure && <ChatFailure {...place} failure={failure} />}
        </ChatMessageList>
        <div ref={writing} className="mx-auto flex w-full max-w-176 shrink-0 flex-col gap-1.5 px-4 pb-2">
          <ChatQueue {...place} />
          <ChatComposer />
          <StatusLine {...place} canEditCanvas={canWriteText(canvas)} />
        </div>
      </div>
    </FilesDropArea>
  );
}

/** What was installed from the Marketplace has the words of its listing, for its owner, too. */
function canWriteText(canvas: Canvas): boolean {
  // An owner who may edit still gets false here once `source_template_canvas_id` is set. This
  // decides only the wording of the status line.
  return canEditCanvas(canvas) && !canvas.source_template_canvas_id;
}

interface StatusLineProps {
  readonly canvasId: string;
  readonly chatId: string;
  readonly canEditCanvas: boolean;
}

/**
 * Draws nothing until the chat's state has a mode, since the line has nothing to say without one.
 * A missing `isReconnecting` counts as connected.
 */
function StatusLine({ canvasId, chatId, canEditCanvas }: StatusLineProps) {
  const mode = useChatState(canvasId, chatId, (chat) => chat.mode);
  const isReconnecting = useChatState(canvasId, chatId, (chat) => chat.isReconnecting) ?? false;
  return (
    mode && (
      <ChatStatusLine
        chat={{ mode, isReconnecting }}
        canEditCanvas={canEditCanvas}
        trailing={
          <span className="flex min-w-0 items-center gap-1.5">
            <ChatTypingIndicator canvasId={canvasId} chatId={chatId} />
            <ChatModeSwitch canvasId={canvasId} chatId={chatId} />
          </span>
        }
      />
    )
  );
}
