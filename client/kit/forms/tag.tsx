/*
 * Draws a tag as a badge with a shortened label and a remove button. It keeps no state: the parent
 * decides whether it is active, removable or reachable by Tab, and does the removal when the
 * button is clicked.
 */
import type { MouseEvent } from "react";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

interface TagProps {
  label: string;
  size: "sm" | "md";
  /**
   * Only a mark: the focus stays in the text field, which still receives the keys. When false,
   * `data-active` is left out altogether, because the ring's style goes by its presence.
   */
  isActive: boolean;
  isRemovable: boolean;
  /** Whether the Tab key stops here. Otherwise the arrow keys lead to the tags. */
  isTabStop: boolean;
  /** Told whether the button had the focus, which goes with it. */
  onRemove: (hadFocus: boolean) => void;
}

/** One value of a `TagsInput`. */
export function Tag({ label, size, isActive, isRemovable, isTabStop, onRemove }: TagProps) {
  const name = `Remove ${label} option`;
  return (
    <Badge
      variant="outline"
      size={size === "sm" ? "sm" : "default"}
      data-active={isActive || undefined}
      aria-disabled={!isRemovable || undefined}
      tabIndex={isTabStop ? 0 : -1}
      className={cn(
        "min-w-0 max-w-full shrink gap-0.5 bg-accent pr-0.5 pl-2 outline-none data-active:ring-2 data-active:ring-primary",
        size === "sm" ? "h-6" : "h-7",
      )}
    >
      <span className="truncate text-xs">{label}</span>
      <Button
        type="button"
        variant="ghost"
        size={size === "sm" ? "xxs" : "iconXs"}
        analyticsId="remove-tag"
        analyticsCategory="tags-input"
        aria-label={name}
        aria-roledescription="button to remove option"
        tabIndex={isTabStop ? 0 : -1}
        disabled={!isRemovable}
        className="text-icon-stroke hover:text-foreground"
        onMouseDown={keepFocus}
        onClick={(event) => onRemove(event.currentTarget === document.activeElement)}
      >
        <Icon name="IconCrossLarge" size={12} />
        <span className="sr-only">{name}</span>
      </Button>
    </Badge>
  );
}

/**
 * Preventing the default keeps a mouse press from focusing the button, so `onRemove` hears true
 * only if it had the focus before. Stopping the event keeps it from the box around the tags, whose
 * handler would focus the field.
 */
function keepFocus(event: MouseEvent): void {
  event.preventDefault();
  event.stopPropagation();
}
