/*
 * Fills the panel while no conversation can be drawn. `Reason` picks one of three things to say:
 * that a run waits to start, that the chosen chat is being set up, or that none is chosen, with a
 * button to begin one. Whether there are chats comes in as props, while the canvas and the chosen
 * chat are read from `useCurrentCanvas`.
 */
import type { ReactNode } from "react";
import type { Chat } from "@/api/types";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { CreateChatButton } from "./create-chat-button";

interface ChatEmptyStateProps {
  /** Moves the words sideways, in pixels. */
  readonly contentX: number;
  readonly topBar: ReactNode;
  readonly chats: readonly Chat[] | undefined;
  /**
   * With it the panel may shrink below the height of its content inside a flex column; otherwise
   * it is just held to its parent's height.
   */
  readonly constrainHeight: boolean;
  readonly hasInitializedChatState: boolean;
}

/** Stands where a chat would, when there is none to show yet. */
export function ChatEmptyState({
  contentX,
  topBar,
  chats,
  constrainHeight,
  hasInitializedChatState,
}: ChatEmptyStateProps) {
  return (
    <div className={cn("flex h-full flex-col", constrainHeight ? "min-h-0" : "max-h-full")}>
      {topBar}
      <div
        style={{ translate: `${contentX}px` }}
        className="flex flex-1 flex-col items-center justify-center gap-3 p-6 text-center text-muted-foreground text-sm"
      >
        <Reason hasChats={Boolean(chats?.length)} isReady={hasInitializedChatState} />
      </div>
    </div>
  );
}

/**
 * The order of the checks matters: a run without chats says that it waits for Korvel even if a
 * chat is chosen. A list that is undefined counts like an empty one.
 */
function Reason({ hasChats, isReady }: { readonly hasChats: boolean; readonly isReady: boolean }) {
  const { canvasId, canvas, chatId } = useCurrentCanvas();
  const isRun = canvas?.canvas_type === "workflow_run" || canvas?.canvas_type === "korvel_coding_agent_run";
  if (isRun && !hasChats) return <Waiting>Waiting for Korvel to start…</Waiting>;
  if (chatId && !isReady) return <Waiting>Initializing chat…</Waiting>;
  return (
    <>
      <p>No chat selected</p>
      {canvasId && <CreateChatButton canvasId={canvasId} />}
    </>
  );
}

/** Says that the chat is loading, after a moment: as a rule it is there before that. */
function Waiting({ children }: { readonly children: string }) {
  return (
    <p role="status" className="flex items-center gap-2 transition-opacity delay-300 starting:opacity-0">
      <Icon name="IconLoader" className="animate-spin" />
      {children}
    </p>
  );
}
