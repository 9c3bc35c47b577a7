/*
 * Draws the add button and the popover that it opens, with the panel's content given as children.
 * Whether it is open is decided by the caller, which can thus close it once something was picked.
 */
import type { ReactNode } from "react";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import type { LockProps } from "./access-level-select";

/**
 * Of the inherited lock, only `disabled` and `disabledTooltip` are read here. `DefaultAccessRow`
 * turns its `openingLock` into those two before it gets this far.
 */
interface AddRestrictionPopoverProps extends LockProps {
  readonly label: string;
  readonly analyticsId: string;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly className?: string;
  readonly children: ReactNode;
}

/** The button under a list of restrictions, with the panel in which the next one is chosen. */
export function AddRestrictionPopover({
  label,
  analyticsId,
  open,
  onOpenChange,
  className,
  disabled = false,
  disabledTooltip,
  children,
}: AddRestrictionPopoverProps) {
  // The reason is passed only while the button is disabled, so a leftover tooltip text doesn't
  // show on a usable button.
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <DisabledReason reason={disabled ? disabledTooltip : null}>
        <PopoverTrigger
          variant="ghost"
          size="xs"
          disabled={disabled}
          analyticsId={analyticsId}
          analyticsCategory="restrictions"
          // Its icon stands under those of the rows above.
          className="-ml-1.5 gap-1.5 text-secondary-foreground"
        >
          <Icon name="IconPlusLarge" size={12} className="text-icon-stroke" />
          {label}
        </PopoverTrigger>
      </DisabledReason>
      <PopoverContent align="start" className={className}>
        {children}
      </PopoverContent>
    </Popover>
  );
}
