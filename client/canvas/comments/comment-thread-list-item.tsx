/*
 * Draws one thread as a button with the quoted text and a preview of one message. The row fetches
 * that message itself, once it is enabled and near the viewport. Until there is a message, a
 * status line stands in the preview's place.
 */
import type { Chat, ChatMessage } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { userDisplayName } from "@/client/core/format/people";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { Button } from "@/client/kit/buttons/button";
import { CommentAuthorMark } from "./comment-author-mark";
import { plainMessageText } from "./plain-message-text";

interface CommentThreadListItemProps {
  readonly thread: Chat;
  /**
   * Holds back the request, not the row: a disabled row is still drawn, with its quoted text.
   */
  readonly enabled: boolean;
  readonly onOpen: () => void;
}

/** One thread of a list: the text it is about and what was said last. */
export function CommentThreadListItem({ thread, enabled, onOpen }: CommentThreadListItemProps) {
  const { containerRef, isNearViewport } = useNearViewport();
  // Every row has its own request, so both conditions matter: of 40 rows with 6 near the viewport,
  // only those 6 ask at first.
  const { data, isError } = useApiQuery(
    "get",
    "/chats/{chat_id}/messages",
    { params: { path: { chat_id: thread.id }, query: { limit: 1 } } },
    { enabled: enabled && isNearViewport },
  );
  // Undefined both before the answer is there and when the page is empty. `statusOf` tells the two
  // apart by whether `data` is defined.
  const last = data?.data.at(-1);
  return (
    <div ref={containerRef}>
      <Button
        variant="ghost"
        analyticsId="open-canvas-comment-thread"
        analyticsCategory="canvas-comments"
        className="h-auto w-full flex-col items-stretch gap-1 whitespace-normal px-2 py-2 text-left font-normal text-[13px]"
        onClick={onOpen}
      >
        <span className="sr-only">Open discussion:</span>
        <span className="posthog-sensitive truncate border-commented-edge border-l-2 pl-2 text-secondary-foreground text-xs">
          {thread.comment_anchor?.quoted_text}
        </span>
        {last ? (
          <Preview message={last} />
        ) : (
          <span className="text-muted-foreground">{statusOf(isError, data !== undefined)}</span>
        )}
        {thread.archived_at && <span className="text-muted-foreground text-xs">Resolved</span>}
      </Button>
    </div>
  );
}

/**
 * Called only when there is no message to show. An error goes before everything else. A request
 * that hasn't been allowed to start yet also reads as loading.
 */
function statusOf(isError: boolean, isLoaded: boolean): string {
  if (isError) return "Preview unavailable. Open discussion.";
  return isLoaded ? "No comments yet." : "Loading comments…";
}

/**
 * An empty text falls back to "Attachment" too, which `??` would not do.
 */
function Preview({ message }: { readonly message: ChatMessage }) {
  return (
    <>
      <span className="flex min-w-0 items-center gap-1.5">
        <CommentAuthorMark message={message} />
        <span className="truncate font-medium">
          {message.user ? userDisplayName(message.user) : "Korvel"}
        </span>
      </span>
      <span className="posthog-sensitive line-clamp-2">{plainMessageText(message) || "Attachment"}</span>
    </>
  );
}
