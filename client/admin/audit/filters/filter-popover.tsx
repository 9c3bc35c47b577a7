/*
 * Provides the building blocks of a filter: a chip that opens a popover, a checkable choice for
 * the list in it, and a button that clears the selection. Selection and open state are both
 * controlled from outside, and these parts only report clicks. They add the analytics category
 * themselves, so a caller supplies ids alone.
 */
import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { CommandItem } from "@/client/kit/commands/command";
import { CHECKBOX_CLASSES, CheckMark } from "@/client/kit/forms/checkbox";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { FilterTriggerButton, type FilterTriggerButtonProps } from "@/client/kit/table/filter-trigger-button";
import { useAnalyticsClick } from "@/client/kit/use-analytics-click";

const CATEGORY = "audit-log";

interface FilterPopoverProps {
  /** The beginning of the filter's analytics ids. */
  readonly analyticsId: string;
  /**
   * Leaves out the analytics props of the chip, because FilterPopover derives them from its own
   * id.
   */
  readonly chip: Pick<
    FilterTriggerButtonProps,
    "label" | "prefix" | "value" | "active" | "truncateValue" | "onClear" | "clearLabel"
  >;
  readonly open: boolean;
  /**
   * Called with the wished state. The popover opens or closes only when the caller passes that
   * state back as open.
   */
  readonly onOpenChange: (open: boolean) => void;
  readonly className?: string;
  readonly children: ReactNode;
}

/** A filter's chip with its choices. */
export function FilterPopover({
  analyticsId,
  chip,
  open,
  onOpenChange,
  className,
  children,
}: FilterPopoverProps) {
  // The trigger is rendered as the chip itself, so one button does both jobs. The two carry
  // different ids: for a stem of "x" they are "x-trigger" and "x-button".
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger
        analyticsId={`${analyticsId}-trigger`}
        analyticsCategory={CATEGORY}
        render={
          <FilterTriggerButton {...chip} analyticsId={`${analyticsId}-button`} analyticsCategory={CATEGORY} />
        }
      />
      <PopoverContent align="start" className={cn("p-0", className)}>
        {children}
      </PopoverContent>
    </Popover>
  );
}

interface FilterChoiceProps {
  /**
   * Identifies the choice within the command list, so it has to differ from that of its
   * neighbours.
   */
  readonly value: string;
  /**
   * Further words for a choice whose value differs from the text that is shown.
   */
  readonly keywords?: string[];
  readonly isSelected: boolean;
  readonly onToggle: () => void;
  readonly analyticsId: string;
  readonly children: ReactNode;
}

/** One of several choices that a filter can combine. */
export function FilterChoice({
  value,
  keywords,
  isSelected,
  onToggle,
  analyticsId,
  children,
}: FilterChoiceProps) {
  // A command item reports a choice through onSelect and isn't given analytics props here, so the
  // toggle is wrapped in a handler that carries them.
  const handleSelect = useAnalyticsClick({ analyticsId, analyticsCategory: CATEGORY, onClick: onToggle });
  // The attribute is left off when the choice isn't selected. Written as false it would still be
  // in the page as data-checked="false", and a style that tests for its presence would apply.
  const state = isSelected ? { "data-checked": true } : {};
  // The row carries the checked state for assistive technology, and the drawn box is hidden from
  // it, so the state isn't announced twice.
  return (
    <CommandItem value={value} keywords={keywords} aria-checked={isSelected} onSelect={handleSelect}>
      {/* The whole row is the control. */}
      <span aria-hidden {...state} className={cn(CHECKBOX_CLASSES)}>
        {isSelected && <CheckMark />}
      </span>
      {children}
    </CommandItem>
  );
}

interface ClearSelectionsProps {
  readonly analyticsId: string;
  /**
   * Takes no argument: what an empty selection looks like is left to the caller.
   */
  readonly onClear: () => void;
}

/** Ends a list of choices of which some are selected. */
export function ClearSelections({ analyticsId, onClear }: ClearSelectionsProps) {
  // Meant to stand below the choices, from which its top border sets it apart.
  return (
    <div className="border-border border-t p-1">
      <Button
        variant="ghost"
        size="compact"
        className="w-full"
        onClick={onClear}
        analyticsId={`${analyticsId}-clear-all`}
        analyticsCategory={CATEGORY}
      >
        Clear all selections
      </Button>
    </div>
  );
}
