/*
 * Draws one line of a transcript without any means to change it: its words, and its time, which
 * appears while the pointer is over the row. Interim words are dimmed.
 */
import type { TranscriptItem } from "@/api/types";
import { scrollAtOnce } from "@/client/core/ui/scroll-smoothly";
import { cn } from "@/client/kit/cn";
import { TranscriptTime } from "./transcript-time";
import { useScrollToRow } from "./use-scroll-to-row";

interface TranscriptSegmentRowProps {
  readonly transcriptItem: TranscriptItem;
  /** The words may still change. */
  readonly isInterim: boolean;
  readonly isFocused: boolean;
  readonly shouldScrollIntoView: boolean;
}

/** Something that was said, to be read. */
export function TranscriptSegmentRow({
  transcriptItem,
  isInterim,
  isFocused,
  shouldScrollIntoView,
}: TranscriptSegmentRowProps) {
  // Scrolls once the hook's delay of 300 ms is over; if the flag is withdrawn sooner, the timer is
  // cleared and the row stays put.
  const row = useScrollToRow<HTMLDivElement>(shouldScrollIntoView, scrollAtOnce);
  return (
    <div
      ref={row}
      data-focused={isFocused || undefined}
      className={cn("transcript-row group flex gap-2 rounded-md px-2 py-1", isInterim && "opacity-60")}
    >
      <p className="wrap-anywhere min-w-0 flex-1">{transcriptItem.text}</p>
      <TranscriptTime
        at={transcriptItem.start_time}
        className="select-none text-muted-foreground text-xs leading-4.5 tabular-nums opacity-0 group-hover:opacity-100"
      />
    </div>
  );
}
