/*
 * Draws a single line: its number in a gutter that stays put, then its coloured pieces. Whether
 * the row can be annotated or is highlighted comes from the context, whose defaults leave it a
 * plain line outside TextLineAnnotations.
 */
import { use } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { LinePiece } from "./line-colors";
import { TextLineAnnotationContext } from "./text-line-annotation-context";

/** Where the number of a line stands. Stays in place when the text scrolls sideways. */
export const GUTTER_CLASSES =
  "sticky left-0 z-1 w-(--gutter-width) shrink-0 select-none bg-background pr-[1ch] text-right text-placeholder";

interface TextLineRowProps {
  /** Counted from 1. */
  readonly line: number;
  /**
   * Put together in order they give the whole line; a blank line has none.
   */
  readonly pieces: readonly LinePiece[];
}

export function TextLineRow({ line, pieces }: TextLineRowProps) {
  const { isAnnotating, isLineHighlighted, openSingleLineDraft } = use(TextLineAnnotationContext);
  const isHighlighted = isLineHighlighted(line);
  // The highlight attribute is left out altogether, not set to "false", when the line isn't
  // marked. While annotating, text can't be selected, so dragging over lines marks them without
  // selecting their characters. The plus button is transparent until the row is hovered or the
  // button has keyboard focus, which keeps it reachable without a pointer.
  return (
    <div
      data-text-line-number={line}
      data-text-line-highlighted={isHighlighted || undefined}
      className={cn(
        "group/line flex min-h-5 whitespace-pre",
        isAnnotating && "cursor-crosshair select-none hover:bg-accent",
        isHighlighted && "bg-selection hover:bg-selection",
      )}
    >
      <span className={GUTTER_CLASSES}>
        {isAnnotating && (
          <Button
            size="fitContent"
            title={`Annotate line ${line}`}
            aria-label={`Annotate line ${line}`}
            analyticsId="add-text-line-annotation"
            analyticsCategory="canvas-attachment-panel"
            className="absolute top-0.75 left-0 size-3.5 rounded-sm opacity-0 focus-visible:opacity-100 group-hover/line:opacity-100"
            onClick={() => openSingleLineDraft(line)}
          >
            <Icon name="IconPlusSmall" size={12} />
          </Button>
        )}
        <span aria-hidden>{line}</span>
      </span>
      <code className="pr-6 pl-[1ch]">
        {pieces.map(({ text, className }, index) =>
          className ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: pieces of a line have nothing else to be told apart by.
            <span key={index} className={className}>
              {text}
            </span>
          ) : (
            text
          ),
        )}
      </code>
    </div>
  );
}
