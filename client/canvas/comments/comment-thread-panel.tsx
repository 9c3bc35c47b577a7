/*
 * Shows a discussion as it comes from the chat stream, with a composer that answers it or begins
 * it. Without a thread the stream is off and the composer stands alone. What is written goes from
 * the composer through `send` to `sendComment`, which may put a question to the writer through the
 * share dialog. The messages are filtered once, so the header's count and the list agree.
 */
import { type ReactNode, useLayoutEffect, useRef } from "react";
import type { Chat, CommentAnchor } from "@/api/types";
import { MentionSharePromptDialog } from "@/client/chat/composer/mention-share-prompt-dialog";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { useChatStream } from "@/client/chat/stream/use-chat-stream";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { useSmoothedFlag } from "@/client/kit/feedback/use-smoothed-flag";
import { UserAvatarLabel } from "@/client/kit/people/user-avatar-label";
import { CommentComposer } from "./comment-composer";
import { CommentMessage } from "./comment-message";
import { CommentWorkingRow } from "./comment-working-row";
import { sendComment } from "./send-comment";
import { useShareQuestion } from "./use-share-question";
import { getCommentThreadWorkingState } from "./working-state";

/** A thread that is there within that time shows no word about loading. */
const LOADING_DELAY_MS = 300;

interface CommentThreadPanelProps {
  readonly canvasId: string;
  readonly anchor: CommentAnchor;
  /** Whether the commented text is still there. */
  readonly sourceAvailable: boolean;
  /** None for a comment that isn't sent yet. */
  readonly thread: Chat | null;
  /**
   * Not enough by itself: a resolved thread hides the composer as well.
   */
  readonly canComment: boolean;
  readonly canReact: boolean;
  /** Whether the assistant answers those who mention it. */
  readonly korvelEnabled: boolean;
  readonly enabled: boolean;
  /**
   * The host moves the draft to the new thread's id and draws the thread at once, and only then
   * awaits the update of its own list.
   */
  readonly onCreate: (thread: Chat) => Promise<void>;
  /**
   * Held by the parent, since it reaches beyond this panel: while it is true, the host opens no
   * other thread and begins no other comment.
   */
  readonly isSending: boolean;
  readonly onSendingChange: (isSending: boolean) => void;
  readonly onDismiss: () => void;
  /**
   * Counts only while `thread` is null. After that the draft goes by the thread's id.
   */
  readonly draftKey: string;
  /** Stands above the comments, whose number it is told. */
  readonly header?: (comments: { readonly count: number; readonly hasMore: boolean }) => ReactNode;
}

/** A thread with its comments and the field for the next one. */
export function CommentThreadPanel({
  canvasId,
  anchor,
  sourceAvailable,
  thread,
  canComment,
  canReact,
  korvelEnabled,
  enabled,
  onCreate,
  isSending,
  onSendingChange,
  onDismiss,
  draftKey,
  header,
}: CommentThreadPanelProps) {
  const { user } = useSession();
  // Hooks can't be called conditionally, so this one also runs without a thread. The second
  // argument is what keeps it off then. When a new comment gets its thread, the same mounted panel
  // starts to follow it.
  const stream = useChatStream(thread?.id ?? "", enabled && thread !== null);
  const question = useShareQuestion();
  const isResolved = Boolean(thread?.archived_at);
  // Holds only what has been loaded. With 12 comments here and a cursor for older ones, the header
  // is told 12 and `hasMore`, which the popover shows as "12+ comments".
  const messages = stream.state.messages.filter(isComment);
  // The key comes from the composer along with the text, so that sending the same comment again
  // can be recognized. `onCreate` goes along for the case that `thread` is still null.
  const send = (text: string, idempotencyKey: string) =>
    sendComment({ canvasId, thread, anchor, text, idempotencyKey, onCreate, askToShare: question.ask });
  // The composer keeps its place among its siblings with and without a thread, so React keeps the
  // same instance, and with it the focus, when the first comment gets its thread. Only its
  // `draftKey` and looks change. Moving it into separate branches would mount it anew. Closing the
  // share dialog counts as "cancel".
  return (
    <>
      {thread && header?.({ count: messages.length, hasMore: Boolean(stream.state.historyCursor) })}
      {thread && !sourceAvailable && (
        <div className="shrink-0 border-border border-b px-3 py-2 text-xs">
          <p className="text-muted-foreground">Original text is no longer available.</p>
          <blockquote className="posthog-sensitive mt-1 max-h-20 overflow-y-auto whitespace-pre-line border-commented-edge border-l-2 pl-2 text-secondary-foreground">
            {anchor.quoted_text}
          </blockquote>
        </div>
      )}
      {thread && (
        <Comments
          // With the quoted text there is less room for them.
          key={String(sourceAvailable)}
          stream={stream}
          messages={messages}
          canReact={canReact}
        />
      )}
      {isResolved && (
        <p className="shrink-0 border-border border-t px-3 py-2 text-muted-foreground text-xs">
          This discussion is resolved.
        </p>
      )}
      {canComment && !isResolved && (
        <div
          className={thread ? "flex items-start gap-2 border-border border-t px-3 py-2" : "flex px-3 py-2"}
        >
          {thread && user && (
            <span aria-hidden className="flex shrink-0 py-0.5">
              <UserAvatarLabel
                user={user}
                size="small"
                initialsCount={1}
                showName={false}
                showRole={false}
                className="size-5"
              />
            </span>
          )}
          <CommentComposer
            draftKey={thread?.id ?? draftKey}
            onSend={send}
            isSending={isSending}
            onSendingChange={onSendingChange}
            onDismiss={onDismiss}
            dismissWhenEmpty={!thread}
            includeAgentMention={korvelEnabled}
            placeholder={thread ? "Reply…" : "Add a comment…"}
          />
        </div>
      )}
      <MentionSharePromptDialog
        prompt={question.prompt}
        onOpenChange={(open) => !open && question.answer("cancel")}
        onAddAndSend={() => question.answer("share")}
        onSendWithoutAdding={() => question.answer("send-only")}
      />
    </>
  );
}

/** The rest of a chat, such as what the assistant looked up, isn't part of the discussion. */
function isComment({ role, content }: ChatMessage): boolean {
  // One text block that isn't blank is enough, whatever else the message holds. A message with
  // only whitespace or only other blocks is dropped, and so isn't counted either.
  return role !== "tool" && content.some((block) => block.type === "text" && block.text.trim() !== "");
}

interface CommentsProps {
  readonly stream: ReturnType<typeof useChatStream>;
  readonly messages: readonly ChatMessage[];
  readonly canReact: boolean;
}

function Comments({ stream, messages, canReact }: CommentsProps) {
  const { state, error, isConnecting, isLoadingOlder, olderError } = stream;
  const area = useRef<HTMLDivElement>(null);
  // Reads the whole stream state, not the filtered `messages`, so it can also take account of what
  // the list leaves out.
  const working = getCommentThreadWorkingState(state);
  // The line about loading needs both flags: this one delays it, and `isConnecting` takes it away
  // as soon as the connection stands.
  const isWaiting = useSmoothedFlag(isConnecting, LOADING_DELAY_MS);
  // The id, not the number of messages: loading earlier comments adds to the front and leaves the
  // last id as it is, so the reader isn't thrown back to the end.
  const lastId = messages.at(-1)?.id;
  // A boolean for the effect below, so that a mere change of the label doesn't scroll.
  const isWorking = working !== null;

  // biome-ignore lint/correctness/useExhaustiveDependencies(lastId): what comes last is to be seen.
  // biome-ignore lint/correctness/useExhaustiveDependencies(isWorking): the same.
  useLayoutEffect(() => {
    // Runs before the browser paints, so the list doesn't visibly jump. It also runs on mounting,
    // which is why the changed `key` in the panel brings the end into view again once the quoted
    // text takes up room.
    area.current?.scrollTo({ top: area.current.scrollHeight });
  }, [lastId, isWorking]);
  // An error leaves the loaded comments in place. When loading earlier ones fails, the error
  // replaces the button, and its retry calls the same `loadOlder`.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a section would be a landmark of the page.
    <div
      ref={area}
      role="group"
      aria-label="Comment messages"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and holds nothing else to stop at.
      tabIndex={0}
      className="min-h-0 flex-1 overflow-y-auto py-1.5 focus-visible:outline-2 focus-visible:outline-ring focus-visible:-outline-offset-2"
    >
      {error && (
        <ErrorState
          error={error}
          title="Could not load comments"
          onRetry={stream.retry}
          showContactSupport={false}
          analyticsCategory="canvas-comments"
          className="p-3"
        />
      )}
      {isConnecting && isWaiting && (
        <p role="status" className="px-3 py-1 text-muted-foreground text-xs">
          {messages.length > 0 ? "Reconnecting…" : "Loading comments…"}
        </p>
      )}
      {state.historyCursor && !olderError && (
        <Button
          variant="ghost"
          size="xs"
          disabled={isLoadingOlder}
          analyticsId="older-comments"
          analyticsCategory="canvas-comments"
          className="mx-1.5"
          onClick={stream.loadOlder}
        >
          Load earlier comments
        </Button>
      )}
      {olderError && (
        <ErrorState
          error={olderError}
          title="Could not load earlier comments"
          onRetry={stream.loadOlder}
          showContactSupport={false}
          analyticsCategory="canvas-comments"
          className="p-3"
        />
      )}
      {messages.map((message) => (
        <CommentMessage key={message.id} message={message} chatId={state.id} canReact={canReact} />
      ))}
      {working && <CommentWorkingRow label={working.label} />}
    </div>
  );
}
