import type {
  EmojiPickerListCategoryHeaderProps,
  EmojiPickerListEmojiProps,
  EmojiPickerListRowProps,
} from "frimousse";
import { cn } from "@/client/kit/cn";

/** One row of the emoji grid. Its scroll margin lets the arrow keys bring whole rows into view. */
export function EmojiPickerRow({ className, ...props }: EmojiPickerListRowProps) {
  const row = { ...props, "aria-rowindex": countedFromOne(props["aria-rowindex"]) };
  return <div data-slot="emoji-picker-row" {...row} className={cn("scroll-my-1 px-1.5", className)} />;
}

/** One emoji of the grid. Draws a `button`. */
export function EmojiPickerEmoji({ emoji, className, ...props }: EmojiPickerListEmojiProps) {
  const cell = { ...props, "aria-colindex": countedFromOne(props["aria-colindex"]) };
  return (
    <button
      type="button"
      data-slot="emoji-picker-emoji"
      {...cell}
      className={cn(
        "flex size-7 items-center justify-center rounded-md text-base data-active:bg-accent-strong",
        className,
      )}
    >
      {emoji.emoji}
    </button>
  );
}

/** Stays at the top while its group is scrolled. */
export function EmojiPickerCategoryHeader({
  category,
  className,
  ...props
}: EmojiPickerListCategoryHeaderProps) {
  return (
    <div
      data-slot="emoji-picker-category-header"
      {...props}
      className={cn("bg-popover px-3 pt-3 pb-1.5 text-secondary-foreground text-xs leading-none", className)}
    >
      {category.label}
    </div>
  );
}

/** The library counts from 0, screen readers from 1. */
function countedFromOne(index: number | undefined): number | undefined {
  return index === undefined ? undefined : index + 1;
}
