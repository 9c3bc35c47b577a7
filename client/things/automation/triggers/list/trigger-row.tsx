/*
 * Lays out one trigger as a wide button with an icon, a title and an optional detail line, and
 * puts a pencil and a bin over its right end. The row and the pencil run the same `onClick`, and
 * the bin runs `onRemove`. In read-only mode the row button is disabled and the other two are not
 * drawn.
 */
import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

/**
 * Shared by all three buttons, which differ in their analytics ids.
 */
const CATEGORY = "agent-triggers";

interface TriggerRowProps {
  readonly icon: ReactNode;
  readonly title: ReactNode;
  /**
   * Any falsy value, such as `false` from a condition, drops the second line.
   */
  readonly detail?: ReactNode;
  readonly readOnly: boolean;
  readonly onClick: () => void;
  readonly onRemove: () => void;
  /** Of the row, its pencil and its bin. */
  readonly analyticsIds: readonly [row: string, edit: string, remove: string];
}

/** What all triggers look like in their list. Draws a `li`. */
export function TriggerRow({
  icon,
  title,
  detail,
  readOnly,
  onClick,
  onRemove,
  analyticsIds: [rowId, editId, removeId],
}: TriggerRowProps) {
  // The pencil and bin are siblings of the row button, because a button may not contain other
  // buttons. The `li` is `relative` so that they can be placed against its right edge, and `pr-20`
  // keeps long titles from running beneath them. That padding is dropped when read-only, as
  // nothing is drawn there. `disabled:opacity-100` keeps the text of a read-only row at full
  // strength.
  return (
    <li className="group/trigger relative flex">
      <Button
        variant="ghost"
        size="fitContent"
        analyticsId={rowId}
        analyticsCategory={CATEGORY}
        disabled={readOnly}
        onClick={onClick}
        className={cn(
          "min-h-12 w-full min-w-0 shrink justify-start gap-3 rounded-none px-3 py-2 text-left font-normal text-sm",
          "focus-visible:-outline-offset-2 active:translate-none active:scale-none disabled:opacity-100",
          !readOnly && "pr-20",
        )}
      >
        <span aria-hidden className="flex shrink-0 text-icon-stroke">
          {icon}
        </span>
        <span className="flex min-w-0 flex-1 flex-col">
          <span className="truncate">{title}</span>
          {detail && <span className="truncate text-secondary-foreground text-xs">{detail}</span>}
        </span>
      </Button>
      {!readOnly && (
        <span
          className={cn(
            "absolute inset-y-0 right-2 flex items-center gap-1",
            // Still reached by the Tab key, which then brings them into view.
            "md:not-pointer-coarse:opacity-0 md:group-focus-within/trigger:opacity-100 md:group-hover/trigger:opacity-100",
          )}
        >
          <IconButton
            label="Edit trigger"
            size="iconXs"
            analyticsId={editId}
            analyticsCategory={CATEGORY}
            onClick={onClick}
          >
            <Icon name="IconPencil" size={14} />
          </IconButton>
          <IconButton
            label="Remove trigger"
            size="iconXs"
            analyticsId={removeId}
            analyticsCategory={CATEGORY}
            className="text-destructive"
            onClick={onRemove}
          >
            <Icon name="IconTrashCan" size={14} />
          </IconButton>
        </span>
      )}
    </li>
  );
}
