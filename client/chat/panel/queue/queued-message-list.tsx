/*
 * Draws the waiting messages as a scrolling list and marks those that a skip would take in while
 * its control is being previewed. The only state is the id of the previewed message: a line's
 * preview callback sets it, `skippedThrough` turns it into a set of ids, and a line is highlighted
 * when its own id is in that set. The callbacks that the list doesn't use itself go on to the
 * lines as they are.
 */
import { useState } from "react";
import type { QueuedMessage } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { offersSkippingThrough, skippedThrough } from "./queue-rules";
import type { QueuedMessageCallbacks } from "./queued-message-actions";
import { QueuedMessageLine } from "./queued-message-line";

interface QueuedMessageListProps extends QueuedMessageCallbacks {
  readonly queuedMessages: readonly QueuedMessage[];
  readonly onSteer: (message: QueuedMessage) => void;
  readonly onSkipResponsesThrough: (message: QueuedMessage) => void;
  readonly className?: string;
}

/** The messages that wait until the assistant is free, the next one first. */
export function QueuedMessageList({
  queuedMessages,
  onSkipResponsesThrough,
  className,
  ...callbacks
}: QueuedMessageListProps) {
  // Holds an id and not a place, so it still means the same message when the queue moves up.
  const [previewedId, setPreviewedId] = useState<string | null>(null);
  // Must stay below the hook: React needs the same hooks on each render, also when the queue runs
  // empty.
  if (queuedMessages.length === 0) return null;
  const wouldBeSkipped = skippedThrough(queuedMessages, previewedId);
  return (
    <FadeScroll
      as="ul"
      aria-label="Queued messages"
      fadeDistance="sm"
      className={cn("flex max-h-48 flex-col overscroll-contain", className)}
    >
      {queuedMessages.map((message, place) => (
        <QueuedMessageLine
          key={message.id}
          message={message}
          isHighlighted={wouldBeSkipped.has(message.id)}
          skipResponsesThrough={
            offersSkippingThrough(queuedMessages, place)
              ? {
                  onSelect: () => onSkipResponsesThrough(message),
                  onPreviewChange: (isPreviewed) => setPreviewedId(isPreviewed ? message.id : null),
                }
              : undefined
          }
          {...callbacks}
        />
      ))}
    </FadeScroll>
  );
}
