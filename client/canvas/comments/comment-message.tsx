/*
 * Renders a single comment of a discussion: who wrote it and when, its text blocks as markdown,
 * and its reactions. The message goes through the reactions hook first, and what comes back
 * decides whether pills and picker are drawn. Content blocks of another type than text are left
 * out.
 */
import { DateTime } from "luxon";
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import { ReactionPicker } from "@/client/chat/panel/reactions/reaction-picker";
import { ReactionPills } from "@/client/chat/panel/reactions/reaction-pills";
import { useMessageReactions } from "@/client/chat/panel/reactions/use-message-reactions";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { formatDateTimeLabel, formatFullDateTime } from "@/client/core/format/format-dates";
import { userDisplayName } from "@/client/core/format/people";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { CommentAuthorMark } from "./comment-author-mark";

interface CommentMessageProps {
  readonly message: ChatMessage;
  readonly chatId: string;
  /**
   * Only handed to the reactions hook. The picker goes by the hook's own `canReact`, so existing
   * pills can show where nobody may add one.
   */
  readonly canReact: boolean;
}

/** One comment of a thread. */
export function CommentMessage({ message, chatId, canReact }: CommentMessageProps) {
  // The hook takes a list, so the one message goes in as a list of one. Its result can be missing,
  // hence the checks below: pills also need at least one entry, the picker needs `canReact`.
  const reactions = useMessageReactions({ chatId, messages: [message], canReact });
  const uses24HourClock = useUses24HourClock();
  const createdAt = DateTime.fromISO(message.created_at);
  // A skipped block still counts in the keys: if only the second block is text, its key is 1. The
  // picker is transparent at rest only on devices that can hover. Elsewhere it stays visible, as
  // it does while its popup is open or the focus is inside.
  return (
    <article className="group/comment relative flex gap-2 px-3 py-1.5 text-[13px]">
      <CommentAuthorMark message={message} />
      <div className="min-w-0 flex-1">
        <header className="flex min-w-0 items-baseline gap-1.5 leading-5">
          <span className="truncate font-medium">
            {message.user ? userDisplayName(message.user) : "Korvel"}
          </span>
          <time
            dateTime={message.created_at}
            title={formatFullDateTime(createdAt, uses24HourClock, DateTime.DATETIME_FULL)}
            className="shrink-0 text-muted-foreground text-xs tabular-nums"
          >
            {formatDateTimeLabel(createdAt, uses24HourClock)}
          </time>
        </header>
        <div className="posthog-sensitive">
          {message.content.map(
            (block, place) =>
              block.type === "text" && (
                <ChatMarkdown
                  // biome-ignore lint/suspicious/noArrayIndexKey: the blocks of a message keep their order.
                  key={place}
                  content={block.text}
                  citations={block.citations}
                  isUserMessage={message.role === "user"}
                  className="text-[13px]"
                />
              ),
          )}
        </div>
        {reactions && reactions.entries.length > 0 && <ReactionPills state={reactions} className="mt-1.5" />}
      </div>
      {reactions?.canReact && (
        <div
          role="toolbar"
          aria-label="Comment actions"
          className="absolute top-1 right-2 rounded-md bg-popover transition-opacity duration-100 group-focus-within/comment:opacity-100 group-hover/comment:opacity-100 has-data-popup-open:opacity-100 [@media(hover:hover)]:opacity-0"
        >
          <ReactionPicker state={reactions} />
        </div>
      )}
    </article>
  );
}
