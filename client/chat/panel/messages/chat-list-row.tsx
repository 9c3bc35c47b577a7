import { memo, type ReactNode, use } from "react";
import { ChatActivityRail } from "@/client/chat/activity/rail/chat-activity-rail";
import { cn } from "@/client/kit/cn";
import { AssistantIdentityFrame } from "./assistant-identity-frame";
import { ChatBusyContext, RowInViewContext, useMessageList } from "./list-context";
import { isMarkerItem, type ListRow } from "./list-rows";
import { TranscriptItem } from "./transcript-item";
import { useCalmTurn } from "./use-calm-turn";

export interface ChatListRowProps extends ListRow {
  readonly isLastItem: boolean;
  readonly isLastAgentTextMessage: boolean;
  /** Belongs to what an edit will drop. */
  readonly isDimmed: boolean;
  readonly footerActions?: ReactNode;
}

/** One row of a chat's messages. It rests while its part of the chat doesn't change. */
export const ChatListRow = memo(function ChatListRow({
  unit,
  gapPx,
  showKorvelIdentity,
  isLastItem,
  isDimmed,
  ...options
}: ChatListRowProps) {
  const { chatId } = useMessageList();
  const isInView = use(RowInViewContext);
  // Without them a row is drawn several times as fast, and nobody uses them while scrolling.
  const hasActions = useCalmTurn(isInView);
  // The last row grows whether or not somebody looks at it.
  const isLoading = isInView || isLastItem ? use(ChatBusyContext) : false;
  const isRail = unit.kind === "rail";
  const content = isRail ? (
    <ChatActivityRail
      items={unit.items}
      chatId={chatId}
      isLoading={isLoading && isLastItem}
      isLastUnit={isLastItem}
    />
  ) : (
    <TranscriptItem
      {...options}
      item={unit.item}
      isLoading={isLoading}
      isLastItem={isLastItem}
      hasActions={hasActions}
    />
  );
  const isAssistants = isRail || (unit.item.role === "assistant" && !isMarkerItem(unit.item));
  return (
    <div
      data-row-class={isRail ? "rail" : unit.item.role === "user" ? "user" : "other"}
      style={{ paddingTop: gapPx }}
      inert={isDimmed}
      className={cn("message-row flow-root px-4", isDimmed && "pointer-events-none opacity-40")}
    >
      {isAssistants ? (
        <AssistantIdentityFrame showIdentity={showKorvelIdentity}>{content}</AssistantIdentityFrame>
      ) : (
        content
      )}
    </div>
  );
});
