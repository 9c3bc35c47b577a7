/*
 * Puts the thread panel into a dialog that is laid out beside the commented text, and gives it a
 * header to resolve or close the thread. The layout hook works from the editor, the container and
 * the popover's own element. It returns the style and also whether the text is still there, which
 * is passed on to the panel.
 */
import type { Editor } from "@tiptap/core";
import { type ComponentProps, useEffect, useState } from "react";
import type { CommentAnchor } from "@/api/types";
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { pluralize } from "@/client/core/format/words";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { CommentThreadPanel } from "./comment-thread-panel";
import { revealComment } from "./reveal-comment";
import { useCommentPopoverLayout } from "./use-comment-popover-layout";

/**
 * The two omitted props are made here, so a caller can't pass them.
 */
interface CommentThreadPopoverProps
  extends Omit<ComponentProps<typeof CommentThreadPanel>, "header" | "sourceAvailable"> {
  readonly editor: Editor | null;
  readonly container: HTMLElement | null;
  readonly anchor: CommentAnchor;
  /**
   * Separate from `canComment`: the host ties this one to editing the canvas and the other to
   * reading its comments.
   */
  readonly canResolve: boolean;
  /** Hear what is pressed in the popover. */
  readonly handlers: Pick<ComponentProps<"div">, "onPointerDownCapture" | "onKeyDown">;
  /**
   * For the close button. The host gives the focus back to the text here, but not on `onDismiss`.
   */
  readonly onClose: () => void;
}

/** The open thread, beside its text. */
export function CommentThreadPopover({
  editor,
  container,
  canResolve,
  handlers,
  onClose,
  ...panel
}: CommentThreadPopoverProps) {
  // Read from `panel` without being taken out, so both still reach the panel when it is spread
  // below.
  const { anchor, thread } = panel;
  // State instead of a ref: setting it renders again, so the layout hook and the focus effect get
  // the element once it exists.
  const [popover, setPopover] = useState<HTMLElement | null>(null);
  const { layout, sourceAvailable } = useCommentPopoverLayout({
    editor,
    container,
    popover,
    anchor,
    onDock: revealComment,
  });
  // Where there is nothing to write in, the keys still belong here.
  useEffect(() => {
    // A field inside that already has the focus keeps it. The `tabIndex` of -1 is what lets the
    // dialog itself take it otherwise.
    if (popover && !popover.contains(document.activeElement)) popover.focus({ preventScroll: true });
  }, [popover]);
  // The panel calls `header` only when there is a thread, so a new comment has no close button.
  // One loaded comment reads "1 comment", and none reads "Comments", even if there are older ones.
  return (
    <div
      {...handlers}
      ref={setPopover}
      role="dialog"
      aria-label={thread ? "Comments" : "New comment"}
      tabIndex={-1}
      style={layout}
      className="pointer-events-auto absolute z-40 flex flex-col overflow-hidden rounded-lg bg-popover text-foreground shadow-popover outline-none"
    >
      <CommentThreadPanel
        {...panel}
        sourceAvailable={sourceAvailable}
        header={({ count, hasMore }) => (
          <header className="flex h-9 shrink-0 items-center gap-0.5 border-border border-b pr-1.5 pl-3">
            <h2 className="flex-1 truncate text-secondary-foreground text-xs tabular-nums">
              {count === 0 ? "Comments" : `${count}${hasMore ? "+" : ""} ${pluralize("comment", count)}`}
            </h2>
            {thread && canResolve && (
              <ResolveButton threadId={thread.id} isResolved={Boolean(thread.archived_at)} />
            )}
            <Tooltip content="Close" side="top">
              <Button
                variant="ghost"
                size="iconXs"
                aria-label="Close comments"
                analyticsId="close-canvas-comment-thread"
                analyticsCategory="canvas-comments"
                onClick={onClose}
              >
                <Icon name="IconCrossLarge" size={14} />
              </Button>
            </Tooltip>
          </header>
        )}
      />
    </div>
  );
}

interface ResolveButtonProps {
  readonly threadId: string;
  readonly isResolved: boolean;
}

function ResolveButton({ threadId, isResolved }: ResolveButtonProps) {
  const change = useApiMutation("patch", "/chats/{chat_id}", {
    // Changes the chat in the cached list without waiting for the answer. The time set here is the
    // browser's own, as the request carries only the boolean `archived`.
    showAtOnce: ({ params, body }) => [
      recordChange(apiQueryKey("get", "/chats"), params.path.chat_id, (chat) => ({
        ...chat,
        archived_at: body.archived ? new Date().toISOString() : null,
      })),
    ],
    onError: (error) => showErrorToast(error),
  });
  // Names what a press will do, not the present state: a resolved thread offers "Reopen" and sends
  // `archived: false`.
  const label = isResolved ? "Reopen" : "Resolve";
  return (
    <Tooltip content={label} side="top">
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={`${label} discussion`}
        analyticsId={isResolved ? "reopen-canvas-comment-thread" : "resolve-canvas-comment-thread"}
        analyticsCategory="canvas-comments"
        onClick={() =>
          change.mutate({ params: { path: { chat_id: threadId } }, body: { archived: !isResolved } })
        }
      >
        <Icon name={isResolved ? "IconArrowUndoUp" : "IconCheckmark2"} size={14} />
      </Button>
    </Tooltip>
  );
}
