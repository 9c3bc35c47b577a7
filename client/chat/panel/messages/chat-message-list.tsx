import { type ReactNode, useDeferredValue, useState } from "react";
import type { Canvas } from "@/api/types";
import { useChatComposer } from "@/client/chat/composer/chat-composer-context";
import { useDraft } from "@/client/chat/composer/chat-draft";
import { useComposerParts } from "@/client/chat/composer/composer-parts";
import { ProposedChanges } from "@/client/chat/panel/action-items/proposed-changes";
import { CompactingMarker } from "@/client/chat/panel/cards/compacting-marker";
import { UnsentMessageList } from "@/client/chat/panel/unsent/unsent-message-list";
import { LIST_END, placeUnsent } from "@/client/chat/panel/unsent/unsent-places";
import { getChatState, useChatState } from "@/client/chat/store/canvas-states";
import { isLocalMessageId } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import { reconnectChat } from "@/client/chat/stream/follow-chat";
import { chatTranscriptItems } from "@/client/chat/transcript/build-transcript";
import { cn } from "@/client/kit/cn";
import { JumpToLatestButton } from "./jump-to-latest-button";
import { ChatBusyContext, MessageListContext } from "./list-context";
import { ListPlaceholder } from "./list-placeholders";
import { listRows } from "./list-rows";
import { liveTurn } from "./live-turn";
import { LiveTurnIndicator } from "./live-turn-indicator";
import { MessageRows } from "./message-rows";
import { type OlderChatHistory, OlderMessages } from "./older-messages";
import { spanScrollBar } from "./span-scroll-bar";
import { useListEnd } from "./use-list-end";
import { WorkAnnouncement } from "./work-announcement";

/** More than a screenful: they are drawn first, and those before them when the page has time. */
const NEWEST_ROWS = 16;

interface ChatMessageListProps {
  readonly canvas: Canvas;
  /** A chat that the canvas's state in this window holds. */
  readonly chatId: string;
  readonly olderHistory: OlderChatHistory;
  readonly disableMessageEdits?: boolean;
  /** Stands behind the last message and scrolls with it, such as a failure. */
  readonly children?: ReactNode;
}

/**
 * The messages of one chat. It fills the height that it is given, scrolls in itself and must stand within the
 * `ChatComposerProvider`, to which it hands messages that are written anew. Key it by the chat.
 */
export function ChatMessageList({
  canvas,
  chatId,
  disableMessageEdits = false,
  ...props
}: ChatMessageListProps) {
  const chat = useChatState(canvas.id, chatId);
  const { editMessage } = useChatComposer();
  if (!chat) return null;
  const onEditMessage = (messageId: string) => {
    const message = getChatState(canvas.id, chatId)?.messages.find(({ id }) => id === messageId);
    if (message) editMessage(message);
  };
  const list = { canvas, chatId, isSharedChat: chat.isShared };
  return (
    <MessageListContext value={disableMessageEdits ? list : { ...list, onEditMessage }}>
      <ChatBusyContext value={chat.isLoading}>
        <Messages {...props} canvas={canvas} chat={chat} />
      </ChatBusyContext>
    </MessageListContext>
  );
}

interface MessagesProps extends Omit<ChatMessageListProps, "chatId" | "disableMessageEdits"> {
  readonly chat: ChatState;
}

function Messages({ canvas, chat, olderHistory, children }: MessagesProps) {
  const editedMessageId = useDraft(useComposerParts().draft, ({ edited }) =>
    edited?.kind === "sent" ? edited.id : undefined,
  );
  const sentMessageId = chat.messages.findLast(({ id }) => isLocalMessageId(id))?.id;
  const { scrollerRef, isAtEnd, jumpToEnd } = useListEnd(sentMessageId);

  const items = chatTranscriptItems(chat);
  const rows = listRows(items);
  const lastRow = rows.at(-1);
  const isEmpty = rows.length === 0 && chat.unsentMessages.length === 0;
  const unsent = placeUnsent(rows, chat.unsentMessages);
  const unsentAt = (place: string) => {
    const unsentMessages = unsent.get(place);
    return (
      unsentMessages && <UnsentMessageList {...{ canvasId: canvas.id, chatId: chat.id, unsentMessages }} />
    );
  };
  const isLoaded = chat.historyCursor !== undefined;
  const isWhole = useDeferredValue(isLoaded, false);
  return (
    <div className="relative min-h-0 flex-1">
      <section
        ref={scrollerRef}
        aria-label="Messages"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls what has the focus.
        tabIndex={0}
        className="h-full overflow-y-auto overflow-x-hidden overscroll-contain -outline-offset-2"
      >
        {/* As wide as the panel: the scroll bar lies over the free edge, and rows line up with the composer. */}
        <div
          ref={spanScrollBar}
          className="flex min-h-full flex-col pt-4 pb-3 *:mx-auto *:w-full *:max-w-176"
        >
          {/* Hundreds of rows side by side in a flexible column are laid out three times as slowly. */}
          <div>
            {isWhole && (
              <OlderMessages
                canvasId={canvas.id}
                chatId={chat.id}
                history={olderHistory}
                scrollRootRef={scrollerRef}
              />
            )}
            <ProposedChanges canvas={canvas} transcript={items}>
              <MessageRows
                rows={rows}
                firstDrawn={isWhole ? 0 : rows.length - NEWEST_ROWS}
                editedMessageId={editedMessageId}
                meetingInstructions={canvas.calendar_event?.user_preferences?.custom_prompt}
                above={({ unit }) => unsentAt(unit.id)}
              />
            </ProposedChanges>
          </div>
          {isEmpty && !chat.isLoading && !children && (
            <ListPlaceholder
              isLoaded={isLoaded}
              isUnreachable={chat.isUnreachable ?? false}
              isReadOnly={chat.mode === "read_only"}
              onRetry={() => reconnectChat({ canvasId: canvas.id, chatId: chat.id })}
            />
          )}
          <div className="pr-4 pl-11">
            <LiveTurnIndicator {...liveTurn(chat, lastRow)} />
          </div>
          {chat.isCompacting && <CompactingMarker />}
          {children}
          {chat.unsentMessages.length > 0 && (
            <div className={cn(chat.isLoading && "pt-6")}>{unsentAt(LIST_END)}</div>
          )}
        </div>
      </section>
      <JumpToLatest isAtEnd={isAtEnd} latest={items.at(-1)} onJump={jumpToEnd} />
      <WorkAnnouncement
        isWorking={chat.isLoading}
        hasAnswer={lastRow?.unit.kind === "item" && lastRow.unit.item.role === "assistant"}
      />
    </div>
  );
}

interface JumpToLatestProps {
  readonly isAtEnd: boolean;
  /** Another object whenever something was added or went on. */
  readonly latest: object | undefined;
  readonly onJump: () => void;
}

function JumpToLatest({ isAtEnd, latest, onJump }: JumpToLatestProps) {
  const [seen, setSeen] = useState(latest);
  if (isAtEnd && seen !== latest) setSeen(latest);
  return <JumpToLatestButton visible={!isAtEnd} hasNewMessages={seen !== latest} onClick={onJump} />;
}
