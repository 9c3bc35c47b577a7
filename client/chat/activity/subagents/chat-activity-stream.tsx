/*
 * Shows another chat's activity without any way to write to it. The chat state passes through a
 * fixed chain: pending messages are added, the messages are normalized, transcript items are built
 * from them and grouped into units, and each unit is drawn as a rail or as a single block. The
 * header tells the status, and a control for older history stands above the units when there is
 * more to load.
 */
import type { ReactNode } from "react";
import { ChatActivityRail } from "@/client/chat/activity/rail/chat-activity-rail";
import { groupTranscriptUnits, type TranscriptUnit } from "@/client/chat/activity/transcript-units";
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import type { ChatState } from "@/client/chat/store/chat-state";
import { buildChatTranscriptItems, withPendingMessages } from "@/client/chat/transcript/build-transcript";
import { normalizeActivityMessages } from "./activity-messages";
import { EarlierActivity } from "./earlier-activity";

interface ChatActivityStreamProps {
  readonly state: ChatState;
  readonly title: string;
  /** Who may see the chat. */
  readonly visibility: ReactNode;
  /**
   * Replaces the status worked out from the chat state, except while connecting.
   */
  readonly status?: string | undefined;
  readonly isConnecting?: boolean;
  readonly isLoadingOlder?: boolean;
  readonly olderError?: Error | null;
  /**
   * Without this handler the control for older history is left out, even when the state has a
   * cursor.
   */
  readonly onLoadOlder?: () => void;
}

/** Another chat at a glance, to be looked at only. */
export function ChatActivityStream({
  state,
  title,
  visibility,
  status,
  isConnecting = false,
  isLoadingOlder = false,
  olderError = null,
  onLoadOlder,
}: ChatActivityStreamProps) {
  // Pending messages go in before normalizing, so they are trimmed by the same rules as the stored
  // ones.
  const items = buildChatTranscriptItems(
    normalizeActivityMessages(withPendingMessages(state)),
    state.isLoading,
    state.resourceEvents,
    state.executionResultEventsByToolUseId,
  );
  const units = groupTranscriptUnits(items);
  // A cursor means that the first unit on screen may not be the first of the chat, which also
  // decides below whether a separator stands above it.
  const hasOlder = !!state.historyCursor;
  return (
    <section aria-label={title} className="flex min-w-0 flex-col gap-3">
      <header className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <h3 className="font-medium text-foreground text-sm">{title}</h3>
        {visibility}
        <span role="status" className="ml-auto text-muted-foreground text-xs">
          {statusText(state, isConnecting, status)}
        </span>
      </header>
      {hasOlder && onLoadOlder && (
        <EarlierActivity
          error={olderError}
          isConnecting={isConnecting}
          isLoading={isLoadingOlder}
          onLoad={onLoadOlder}
        />
      )}
      {units.map((unit, index) => (
        <ActivityUnit
          key={unit.id}
          unit={unit}
          chatId={state.id}
          isLoading={state.isLoading}
          isFirst={index === 0 && !hasOlder}
          isLast={index === units.length - 1}
        />
      ))}
      {units.length === 0 && (
        <p className="text-muted-foreground text-sm">
          {isConnecting ? "Loading activity…" : "No activity yet."}
        </p>
      )}
    </section>
  );
}

function statusText(
  { historyCursor, isLoading, waitingOn }: ChatState,
  isConnecting: boolean,
  status: string | undefined,
): string {
  // Connecting comes before everything else. An undefined cursor is read as a chat whose history
  // hasn't arrived yet; any other value, null included, means that there was a connection before.
  if (isConnecting) return historyCursor === undefined ? "Connecting…" : "Reconnecting…";
  if (status) return status;
  // A loading chat names what it waits on if that has a label, and says "Working" if not.
  return isLoading ? (waitingOn?.label ?? "Working") : "Idle";
}

interface ActivityUnitProps {
  readonly unit: TranscriptUnit;
  readonly chatId: string;
  readonly isLoading: boolean;
  /**
   * True only for the top unit of a chat with no older history. A user message there needs no
   * separator, since nothing comes before it; with older history left to load, the top one gets
   * its separator too.
   */
  readonly isFirst: boolean;
  readonly isLast: boolean;
}

function ActivityUnit({ unit, chatId, isLoading, isFirst, isLast }: ActivityUnitProps) {
  if (unit.kind === "rail") {
    return (
      <ChatActivityRail
        items={unit.items}
        chatId={chatId}
        isLoading={isLoading}
        isLastUnit={isLast}
        embedded
      />
    );
  }
  const { block, role } = unit.item;
  if (block.type === "interrupt") return <p className="text-muted-foreground text-xs">Interrupted</p>;
  // Outside a rail only text and interruptions are drawn; a block of another type leaves no trace.
  if (block.type !== "text") return null;
  return (
    <>
      {role === "user" && !isFirst && <TaskSeparator />}
      <ChatMarkdown
        content={block.text}
        citations={block.citations}
        isUserMessage={role === "user"}
        className="text-secondary-foreground text-sm"
      />
    </>
  );
}

function TaskSeparator() {
  return (
    <div className="flex items-center gap-3 text-muted-foreground text-xs">
      <span className="h-px flex-1 bg-linear-to-r from-transparent to-border" />
      Task
      <span className="h-px flex-1 bg-linear-to-l from-transparent to-border" />
    </div>
  );
}
