/*
 * Draws the button that flips a claim between contested and not, with its words and icon chosen
 * from the current status alone. It holds no state: a press calls the caller's handlers, and the
 * new look comes with the next `status` prop. The label function is exported so that a tooltip
 * around an icon-only button can say the same words.
 */
import type { WikiClaimStatus } from "@/api/types";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

interface WikiClaimStatusToggleProps extends Omit<ButtonProps, "onToggle" | "children" | "aria-label"> {
  readonly status: WikiClaimStatus;
  readonly onToggle: () => void;
  /** Who leaves the words out puts a tooltip with `claimToggleLabel` around the button. */
  readonly iconOnly?: boolean;
}

/** Contests a claim, or takes that back. Draws a `button`. */
export function WikiClaimStatusToggle({
  status,
  onToggle,
  iconOnly = false,
  onClick,
  className,
  ...props
}: WikiClaimStatusToggleProps) {
  const label = claimToggleLabel(status);
  return (
    <Button
      variant="ghost"
      size={iconOnly ? "iconXs" : "xs"}
      analyticsCategory="wiki"
      {...props}
      data-wiki-claim-status=""
      aria-label={iconOnly ? label : undefined}
      onClick={(event) => {
        // The caller's `onClick` runs first, and `onToggle` follows even if that handler prevented
        // the default.
        onClick?.(event);
        onToggle();
      }}
      className={cn("gap-1 text-secondary-foreground", className)}
    >
      <Icon
        name={status === "contested" ? "IconArrowRotateRightLeft" : "IconFlag"}
        size={14}
        className="text-icon-stroke"
      />
      {!iconOnly && label}
    </Button>
  );
}

export function claimToggleLabel(status: WikiClaimStatus): string {
  return status === "contested" ? "Restore claim" : "Contest claim";
}
