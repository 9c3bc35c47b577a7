/*
 * Draws one finding of the feed, either as an open row that unfolds or as a struck-through row
 * with a way back. `FeedItemRow` gets the actions from the hook and hands them to the row that
 * fits. `OpenRow` first works out from starter, status and canvas who may do what, then shows the
 * close button, the status chip or the start button accordingly.
 */
import type { MouseEvent } from "react";
import type { FeedItem } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { selectsText } from "@/client/core/ui/selects-text";
import { useRelativeTime } from "@/client/core/ui/use-relative-time";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Markdown } from "@/client/kit/markdown/markdown";
import { FeedItemIcon } from "./feed-item-icon";
import { FeedItemStatusChip } from "./feed-item-status-chip";
import { type FeedItemCallbacks, feedStartLabels, useFeedItemActions } from "./use-feed-item-actions";

interface FeedItemRowProps extends FeedItemCallbacks {
  readonly item: FeedItem;
  /** It was closed a moment ago and can be brought back. */
  readonly closed: boolean;
}

/**
 * What comes under the pointer or with the keyboard, and is always there for fingers. In a narrow window it comes over
 * the text, which needs the room.
 */
const ON_HOVER = cn(
  "opacity-0 focus-within:opacity-100 group-hover/feed:opacity-100 [@media(hover:none)]:opacity-100",
  "max-sm:[@media(hover:hover)]:absolute max-sm:[@media(hover:hover)]:right-0 max-sm:[@media(hover:hover)]:bg-(--feed-surface)",
);

/** One finding. A press opens it. */
export function FeedItemRow({ item, closed, ...callbacks }: FeedItemRowProps) {
  // Called before the choice between the rows, so the state of the hook outlives the change from
  // open to closed and back. Inside the rows it would start anew each time.
  const actions = useFeedItemActions(item, callbacks);
  if (closed) return <ClosedRow item={item} actions={actions} />;
  return <OpenRow item={item} actions={actions} />;
}

interface RowProps {
  readonly item: FeedItem;
  /**
   * Taken from the hook, so the rows follow when its result changes.
   */
  readonly actions: ReturnType<typeof useFeedItemActions>;
}

/**
 * Undo is blocked while a request is running, so a second press can't send another. The row keeps
 * the minimum height of the open one, which keeps the list from jumping.
 */
function ClosedRow({ item, actions }: RowProps) {
  return (
    <li className="flex min-h-10.5 items-center gap-2.5 px-2">
      <span className="opacity-40">
        <FeedItemIcon item={item} />
      </span>
      <span className="min-w-0 flex-1 truncate text-muted-foreground line-through">{item.headline}</span>
      <Button
        variant="outline"
        size="xs"
        disabled={actions.isWorking}
        analyticsId="feed-undo-close"
        analyticsCategory="feed"
        onClick={actions.handleUndoClose}
      >
        Undo
      </Button>
    </li>
  );
}

function OpenRow({ item, actions }: RowProps) {
  const { user } = useSession();
  const { expanded, toggle, handleClose, isWorking } = actions;
  const starter = item.started_by_user;
  // The check for undefined matters: with no starter and no user both ids would be undefined, and
  // equal.
  const isMine = starter?.id !== undefined && starter.id === user?.id;
  const starterLabel = isMine ? "you" : starter ? userDisplayName(starter) : undefined;
  const isDone = item.status === "done";
  // The person began it, but no chat came of it, so it can be started again. An "idea" that is
  // done is over, while an "update" that is done can still be taken up.
  const isResumable = isMine && !item.started_canvas_id && (!isDone || item.kind === "update");
  // Either nobody has begun an unfinished finding, or the person's own start can be resumed. What
  // somebody else began can't be started here.
  const canStart = (!starter && !isDone) || isResumable;
  // An unfinished finding can be closed when nobody began it, or when the person did and a chat
  // exists. Their own start without a chat offers the start button instead, and somebody else's
  // offers neither.
  const canClose = !isDone && (isMine ? !isResumable : !starter);
  // A resumable finding has a starter and would otherwise show the chip, which would take the
  // place of the start button below.
  const hasStatus = (starterLabel !== undefined || isDone) && !isResumable;

  // The whole row reacts to the pointer, but presses on links and buttons are left out. The
  // headline is a button that toggles by itself, and its click bubbles up to here: counted twice,
  // it would open and close the row at once. A press that selects text doesn't toggle either, so
  // words can be copied.
  const toggleByRow = (event: MouseEvent<HTMLElement>) => {
    const { target } = event;
    if (target instanceof Element && !target.closest("a, button") && !selectsText(event)) toggle();
  };
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the headline is the button for keys.
    <li
      onClick={toggleByRow}
      className={cn(
        "group/feed rounded-lg px-2 [--feed-surface:var(--color-background)]",
        "hover:bg-muted hover:[--feed-surface:var(--color-muted)]",
        expanded && "bg-muted [--feed-surface:var(--color-muted)]",
      )}
    >
      <div className="relative flex min-h-10.5 items-center gap-2.5">
        <FeedItemIcon item={item} />
        <Button
          variant="base"
          size="fitContent"
          aria-expanded={expanded}
          analyticsId="feed-toggle"
          analyticsCategory="feed"
          onClick={toggle}
          className="min-w-0 flex-1 whitespace-normal py-1 text-left font-normal text-sm active:translate-none active:scale-none"
        >
          <span className="wrap-anywhere line-clamp-2 w-full max-sm:line-clamp-none">{item.headline}</span>
        </Button>
        {(canClose || hasStatus || canStart) && (
          <span className={cn("flex items-center gap-2.5", !isResumable && ON_HOVER)}>
            {canClose && (
              <IconButton
                label="Close"
                side="top"
                size="iconXs"
                disabled={isWorking}
                analyticsId="feed-close"
                analyticsCategory="feed"
                onClick={handleClose}
              >
                <Icon name="IconCrossSmall" />
              </IconButton>
            )}
            {hasStatus && <FeedItemStatusChip item={item} starterLabel={starterLabel} />}
            {!hasStatus && canStart && (
              <Button
                variant="outline"
                size="xs"
                disabled={isWorking}
                analyticsId={`feed-${item.kind}-action`}
                analyticsCategory="feed"
                onClick={actions.handleStart}
              >
                {feedStartLabels[item.kind]} →
              </Button>
            )}
          </span>
        )}
      </div>
      {expanded && (
        <div className="pb-3 pl-12.5">
          <FeedItemBody body={item.body} />
          <AddedTime isoTime={item.created_at} />
        </div>
      )}
    </li>
  );
}

/**
 * A component of its own because the relative time comes from a hook, which can't be called inside
 * the condition that shows the unfolded part.
 */
function AddedTime({ isoTime }: { readonly isoTime: string }) {
  return <p className="mt-2 text-right text-muted-foreground text-xs">Added {useRelativeTime(isoTime)}</p>;
}

function FeedItemBody({ body }: { readonly body: string }) {
  return (
    <div className="posthog-sensitive prose prose-sm wrap-anywhere max-w-none text-secondary-foreground [--prose-gap:6px]">
      <Markdown>{body}</Markdown>
    </div>
  );
}
