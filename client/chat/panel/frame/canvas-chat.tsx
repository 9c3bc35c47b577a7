import { CatchBoundary } from "@tanstack/react-router";
import { type ReactNode, useEffect, useLayoutEffect } from "react";
import type { Canvas, Chat } from "@/api/types";
import { addChatToCanvasState, useChatState } from "@/client/chat/store/canvas-states";
import { useChatStreamSubscription } from "@/client/chat/stream/use-chat-stream-subscription";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { cn } from "@/client/kit/cn";
import { preloadMarkdown } from "@/client/kit/markdown/markdown";
import { ChatConversation } from "./chat-conversation";
import { ChatEmptyState } from "./chat-empty-state";
import { chatPanelId, chatTabId } from "./chat-tab-ids";
import { ChatTabStrip } from "./chat-tab-strip";
import { ComputerUseBanner } from "./computer-use-banner";

// Otherwise the messages would come first and be drawn twice.
preloadMarkdown();

export interface CanvasChatProps {
  readonly canvas: Canvas;
  /** The canvas's open chats, which then stand as tabs. Without them only the one chat is there. */
  readonly chats?: readonly Chat[] | undefined;
  readonly chatId: string | undefined;
  /** Stands above the chat's tabs and messages. */
  readonly topBar?: ReactNode;
  /** Moves what an empty panel says sideways, to the middle of what people see of it. */
  readonly contentX?: number;
  /** Keeps within the height that is there, however little. */
  readonly constrainHeight?: boolean;
  /** Whether messages that were sent can't be edited here. */
  readonly disableMessageEdits?: boolean;
  readonly className?: string;
}

/**
 * The chats of a canvas: the one in view with its messages, and the place where the next is written. A
 * `ChatComposerProvider` around it holds what is being written, also while this view is gone.
 */
export function CanvasChat({
  canvas,
  chats,
  chatId,
  topBar,
  contentX = 0,
  constrainHeight = false,
  disableMessageEdits = false,
  className,
}: CanvasChatProps) {
  const isKnown = useChatState(canvas.id, chatId ?? "", isThere) ?? false;
  const listed = chats?.find(({ id }) => id === chatId);
  // A chat that the tabs know needn't be asked for before it is shown.
  useLayoutEffect(() => {
    if (listed) addChatToCanvasState(canvas.id, listed);
  }, [canvas.id, listed]);
  useChatStreamSubscription(canvas.id, isKnown ? chatId : null);

  // What comes in for a chat that is being read needs no notification.
  useEffect(() => {
    if (!chatId) return undefined;
    appBridge.send("desktop-notification:chat-on-screen", { chatId });
    return () => {
      appBridge.send("desktop-notification:chat-on-screen", { chatId: null });
    };
  }, [chatId]);

  const tabPanel = chats &&
    chatId && { role: "tabpanel", id: chatPanelId(chatId), "aria-labelledby": chatTabId(chatId) };
  return (
    <section
      aria-label="Chat"
      className={cn("flex h-full min-w-0 flex-col", constrainHeight && "min-h-0", className)}
    >
      {chats && <ChatTabs canvas={canvas} chats={chats} chatId={chatId} />}
      <ComputerUseBanner />
      {chatId && isKnown ? (
        <>
          {topBar}
          <ChatConversation key={chatId} {...{ canvas, chatId, disableMessageEdits }} {...tabPanel} />
        </>
      ) : (
        <ChatEmptyState
          contentX={contentX}
          topBar={topBar}
          chats={chats}
          constrainHeight={constrainHeight}
          hasInitializedChatState={isKnown}
        />
      )}
    </section>
  );
}

interface ChatTabsProps extends Pick<CanvasChatProps, "canvas" | "chatId"> {
  readonly chats: readonly Chat[];
}

/** A chat that can't have a tab takes the tabs away, but neither the messages nor the composer. */
function ChatTabs({ canvas, chats, chatId }: ChatTabsProps) {
  return (
    <CatchBoundary
      getResetKey={() => chats.map(({ id, mode }) => `${id} ${mode}`).join()}
      onCatch={(error) => reportException(error)}
      errorComponent={FailedTabs}
    >
      <ChatTabStrip
        nonArchivedChats={chats}
        selectedChatId={chatId}
        canvasId={canvas.id}
        canvasType={canvas.canvas_type}
        canEdit={canEditCanvas(canvas)}
      />
    </CatchBoundary>
  );
}

function FailedTabs() {
  return (
    <p role="alert" className="shrink-0 border-border border-b px-4 py-3 text-muted-foreground text-sm">
      The chats of this canvas can't be listed
    </p>
  );
}

function isThere(): boolean {
  return true;
}
