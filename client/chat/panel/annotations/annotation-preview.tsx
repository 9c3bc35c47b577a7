/*
 * Sums up a message's comments in a small trigger and lists them in a hover card. One open state
 * serves both ways in: the hover card reports through `change`, a press goes through `open`, and
 * both take care of the focus as well. Each comment is drawn by its kind, as a file row or as a
 * quote. Upload progress shows in the full summary, not in the compact mark.
 */
import { useRef, useState } from "react";
import { flushSync } from "react-dom";
import { countOf } from "@/client/core/format/words";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { ProgressRing } from "@/client/kit/feedback/progress-ring";
import { Icon } from "@/client/kit/icons/icon";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";
import { AnnotationQuoteRow } from "./annotation-quote-row";
import type { AnnotationViewModel } from "./annotation-view-model";
import { FileAnnotationRow } from "./file-annotation-row";

const CARD_GAP_PX = 8;

interface AnnotationPreviewProps {
  /** At least one, in the order in which they are shown. */
  readonly annotations: readonly AnnotationViewModel[];
  /**
   * Places the trigger within its flex parent and also the card against the trigger.
   */
  readonly align?: "start" | "center" | "end";
  /** Only a mark, for places on a line with others. */
  readonly compact?: boolean;
  /**
   * Without it the button to discard isn't drawn. The compact mark doesn't draw that button in
   * either case.
   */
  readonly onDeleteAll?: () => void;
}

/**
 * The class names stand here in full because Tailwind finds them by reading the source as text.
 * One put together as `self-${align}` would get no styles.
 */
const alignClasses = { start: "self-start", center: "self-center", end: "self-end" } as const;

/** Says how many comments go with a message, and lists them under the pointer. */
export function AnnotationPreview({
  annotations,
  align = "end",
  compact = false,
  onDeleteAll,
}: AnnotationPreviewProps) {
  const [isOpen, setIsOpen] = useState(false);
  const summary = useRef<HTMLAnchorElement>(null);
  const list = useRef<HTMLUListElement>(null);
  // A press opens the list too, and leads to what can be opened there: not everybody has a pointer to rest over it.
  const open = () => {
    // The list has to be in the page before something in it can take the focus. A plain
    // `setIsOpen` would render only after this handler, and on a closed card the next line would
    // find no list.
    flushSync(() => setIsOpen(true));
    // Skips the words of comments that have no picture to open yet, as those buttons are disabled.
    // If the list has quotes only, nothing matches and the focus stays on the summary.
    list.current?.querySelector<HTMLElement>("button:enabled")?.focus();
  };
  const change = (isOpen: boolean) => {
    // Runs before the list closes, because afterwards the focused element would be gone and the
    // keyboard would lose its place. The focus moves only if it was inside the list, so a pointer
    // that just passes over doesn't pull it out of a text field elsewhere.
    if (!isOpen && list.current?.contains(document.activeElement)) summary.current?.focus();
    setIsOpen(isOpen);
  };
  const count = annotations.length;
  const label = countOf(count, "annotation");
  // Shared by both forms of the trigger, so a press works the same and the focus finds its way
  // back whichever one is drawn.
  const trigger = { ref: summary, ...HOVER_CARDS.mark, onClick: open };
  return (
    <HoverCard open={isOpen} onOpenChange={change}>
      {compact ? (
        <HoverCardTrigger
          {...trigger}
          render={
            <Button
              variant="ghost"
              size="xxs"
              aria-label={label}
              analyticsId="preview-queued-annotations"
              analyticsCategory="canvas-chat"
              className={cn("gap-1", alignClasses[align])}
            >
              <Icon name="IconBubbleText" size={14} />
              {count > 1 && count}
            </Button>
          }
        />
      ) : (
        <span
          className={cn(
            "inline-flex h-6 min-w-[12ch] max-w-[25ch] items-center rounded-md border border-border text-secondary-foreground text-xs hover:border-border-strong",
            alignClasses[align],
          )}
        >
          <HoverCardTrigger
            {...trigger}
            render={
              <Button
                variant="base"
                size="fitContent"
                analyticsId={undefined}
                analyticsCategory={undefined}
                className="h-full min-w-0 flex-1 gap-1.5 px-2 text-xs focus-visible:outline-offset-0"
              >
                <Summary label={label} annotations={annotations} />
              </Button>
            }
          />
          {onDeleteAll && (
            <IconButton
              label="Discard annotations"
              size="xxs"
              className="mr-0.5"
              analyticsId="remove-annotations"
              analyticsCategory="canvas-chat"
              onClick={onDeleteAll}
            >
              <Icon name="IconCrossSmall" size={12} />
            </IconButton>
          )}
        </span>
      )}
      <HoverCardContent
        side="top"
        align={align}
        sideOffset={CARD_GAP_PX}
        aria-label={label}
        className="posthog-sensitive w-max min-w-64 max-w-[min(42rem,calc(100vw-2rem))] overflow-hidden p-0"
      >
        <ul ref={list} className="max-h-120 overflow-y-auto">
          {annotations.map((annotation, place) =>
            annotation.kind === "file" ? (
              <FileAnnotationRow key={annotation.id} annotation={annotation} showDivider={place > 0} />
            ) : (
              <AnnotationQuoteRow
                key={annotation.id}
                selectedText={annotation.selectedText}
                body={annotation.body}
                showDivider={place > 0}
              />
            ),
          )}
        </ul>
      </HoverCardContent>
    </HoverCard>
  );
}

interface SummaryProps {
  readonly label: string;
  readonly annotations: readonly AnnotationViewModel[];
}

function Summary({ label, annotations }: SummaryProps) {
  // The first file comment that is still uploading speaks for all. With one at 40 percent and a
  // later one at 80, the ring shows 40 until the first is done, then 80. The label still counts
  // every comment, as in "Uploading 2 annotations".
  const upload = annotations.find((annotation) => annotation.kind === "file" && annotation.uploading);
  // `find` gives back either kind as far as the types know, so the kind is checked again to reach
  // the progress. An upload that hasn't reported any counts as 0.
  const progress = upload?.kind === "file" ? (upload.uploadProgress ?? 0) : 0;
  return (
    <>
      {upload ? (
        <ProgressRing size={16} progress={progress} />
      ) : (
        <Icon name="IconBubbleText" size={14} className="shrink-0 text-icon-stroke" />
      )}
      <span className="truncate">{upload ? `Uploading ${label}` : label}</span>
    </>
  );
}
