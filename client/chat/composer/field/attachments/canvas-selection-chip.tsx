/*
 * Draws a passage selected in a canvas as a pill with a hover card above it. One string feeds
 * both: flattened for the pill and its accessible name, untouched for the card, where line breaks
 * survive and a long passage scrolls. The component keeps no state of its own; the parent hands in
 * the target and, by passing a callback or not, settles whether the passage can be removed.
 */
import type { AnnotationTarget } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";

interface CanvasSelectionChipProps {
  readonly target: AnnotationTarget;
  /**
   * Without it no remove button is drawn, and the chip only shows the passage.
   */
  readonly onRemove?: (() => void) | undefined;
  /**
   * Concerns the card alone; the pill's own place doesn't change.
   */
  readonly align?: "start" | "center" | "end";
}

/** The passage of the canvas that a message refers to, on one line and whole while the pointer rests on it. */
export function CanvasSelectionChip({ target, onRemove, align = "start" }: CanvasSelectionChipProps) {
  // A missing passage counts as an empty one, so the chip still appears, with nothing in its line.
  const text = target.selected_text ?? "";
  // Each run of white space becomes one space: "a\n\n  b" reads "a b". Cutting at 40 characters'
  // width is left to the styles, so the accessible name keeps the whole line.
  const line = text.replaceAll(/\s+/g, " ");
  return (
    <div className="flex h-7 min-w-0 max-w-full items-center rounded-full border border-border bg-elevation-1 pr-1 text-sm">
      <HoverCard>
        <HoverCardTrigger
          {...HOVER_CARDS.mark}
          render={
            <Button
              variant="base"
              size="fitContent"
              aria-label={`Selected Canvas text: ${line}`}
              analyticsId="preview-canvas-selection"
              analyticsCategory="canvas-chat"
              className="h-full min-w-0 shrink gap-1.5 rounded-full px-2 text-sm"
            />
          }
        >
          <Icon name="IconTextIndicator" size={14} className="shrink-0 text-icon-stroke" />
          <span className="posthog-sensitive max-w-[40ch] truncate">{line}</span>
        </HoverCardTrigger>
        <HoverCardContent
          side="top"
          sideOffset={8}
          align={align}
          className="posthog-sensitive w-96 max-w-[calc(100vw-2rem)]"
        >
          <blockquote
            // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls what has the focus.
            tabIndex={0}
            className="max-h-60 overflow-y-auto whitespace-pre-wrap break-words"
          >
            {text}
          </blockquote>
          {target.selected_text_truncated && (
            <p className="mt-2 text-muted-foreground text-xs">Selection shortened to 8,000 characters.</p>
          )}
        </HoverCardContent>
      </HoverCard>
      {onRemove && (
        <Button
          variant="ghost"
          size="fitContent"
          aria-label="Remove selected Canvas text"
          analyticsId="remove-canvas-selection"
          analyticsCategory="canvas-chat"
          onClick={onRemove}
          className="size-5 rounded-full"
        >
          <Icon name="IconCrossSmall" size={12} />
        </Button>
      )}
    </div>
  );
}
