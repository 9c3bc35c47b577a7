/*
 * Draws the button that counts a canvas's unresolved threads, and the popover that lists them
 * together with the resolved ones. Whether it is open is the parent's state, and a chosen thread
 * is only reported to the parent.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { CommentThreadListItem } from "./comment-thread-list-item";
import type { CommentThread } from "./use-comment-threads";

interface CommentThreadListProps {
  readonly threads: readonly CommentThread[];
  /**
   * Also passed to the rows as `enabled`, so a closed list asks for no previews.
   */
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /**
   * Choosing a row doesn't call `onOpenChange`. The host closes the list itself when it opens
   * another thread.
   */
  readonly onOpenThread: (thread: CommentThread) => void;
}

/** All threads of a canvas, also those that are resolved or whose text is gone. */
export function CommentThreadList({ threads, open, onOpenChange, onOpenThread }: CommentThreadListProps) {
  // With 5 threads, 2 of them archived, the button says 3 and the list has 5 rows, the archived
  // ones last. Within each group the given order stays.
  const current = threads.filter((thread) => !thread.archived_at);
  const resolved = threads.filter((thread) => thread.archived_at);
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <Tooltip content="Comments" side="left">
        <PopoverTrigger
          aria-label={`Comments: ${current.length}`}
          analyticsId="canvas-comment-threads"
          analyticsCategory="canvas-comments"
          render={<Button variant="ghost" size="xs" analyticsId={null} />}
          className="pointer-events-auto absolute top-1 right-3 gap-1 bg-background px-1.5 text-secondary-foreground tabular-nums"
        >
          <Icon name="IconBubbleText" size={14} />
          {current.length > 0 && current.length}
        </PopoverTrigger>
      </Tooltip>
      <PopoverContent
        align="end"
        aria-label="Comments"
        className="max-h-[min(28rem,70dvh)] overflow-y-auto p-1.5"
      >
        {[...current, ...resolved].map((thread) => (
          <CommentThreadListItem
            key={thread.id}
            thread={thread}
            enabled={open}
            onOpen={() => onOpenThread(thread)}
          />
        ))}
      </PopoverContent>
    </Popover>
  );
}
