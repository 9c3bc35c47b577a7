/*
 * Renders a small icon button that pins or unpins an item, with the label doubling as tooltip and
 * accessible name. It takes its state from the same hook as the menu entry, and adds what a button
 * inside a clickable row needs.
 */
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { type PinnableItem, pinLabel, usePinnedItem } from "./use-pinned-item";

interface PinToggleButtonProps extends PinnableItem {
  readonly analyticsCategory: string;
  /**
   * Adds to the hook's own pending state and can't lift it.
   */
  readonly disabled?: boolean;
  readonly className?: string;
  /** Which of several items in view it pins. */
  readonly "aria-description"?: string;
  readonly tabIndex?: number;
}

/** The same on a row itself. Its click doesn't follow the row's link. */
export function PinToggleButton({
  analyticsCategory,
  disabled = false,
  className,
  itemId,
  itemType,
  ...props
}: PinToggleButtonProps) {
  const { isPinned, isPending, handleTogglePin } = usePinnedItem({ itemId, itemType });
  return (
    <Tooltip side="top" content={pinLabel(isPinned)}>
      <Button
        {...props}
        variant="ghost"
        size="iconXs"
        className={cn("text-icon-stroke", className)}
        aria-label={pinLabel(isPinned)}
        disabled={disabled || isPending}
        analyticsId={`${isPinned ? "unpin" : "pin"}-${itemType}`}
        analyticsCategory={analyticsCategory}
        onClick={(event) => {
          // Cancels the browser's default for the click, which inside a link would be to follow
          // it.
          event.preventDefault();
          // Keeps the click from handlers further up, such as one on the row.
          event.stopPropagation();
          handleTogglePin();
        }}
      >
        <Icon name="IconPin" size={14} filled={isPinned} />
      </Button>
    </Tooltip>
  );
}
