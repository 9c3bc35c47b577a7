/*
 * Builds a filter out of a chip that opens a panel, rows to choose from and a button that clears
 * them. The open state and the selection both belong to the caller, and the parts here only report
 * what was pressed. The panel hands its analytics category down by context, so rows and the clear
 * button need just an id of their own. They therefore have to be rendered inside the panel to
 * report under the right category.
 */
import { createContext, type ReactNode, use } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { CommandItem } from "@/client/kit/commands/command";
import { CHECKBOX_CLASSES, CheckMark } from "@/client/kit/forms/checkbox";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { FilterTriggerButton, type FilterTriggerButtonProps } from "@/client/kit/table/filter-trigger-button";
import { useAnalyticsClick } from "@/client/kit/use-analytics-click";

/** The analytics category of the filter's controls. */
const CategoryContext = createContext("");

interface FilterPopoverProps {
  /** The beginning of the filter's analytics ids. */
  readonly analyticsId: string;
  readonly analyticsCategory: string;
  /**
   * What the caller may decide about the chip. The analytics props are left out because they are
   * derived from the filter's own.
   */
  readonly chip: Pick<
    FilterTriggerButtonProps,
    | "label"
    | "prefix"
    | "value"
    | "active"
    | "truncateValue"
    | "onClear"
    | "clearLabel"
    | "aria-label"
    | "aria-description"
  >;
  /**
   * Controlled by the caller, so the panel stays as it is unless onOpenChange leads to a new
   * value.
   */
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly className?: string;
  readonly children: ReactNode;
}

/** A filter's chip with its choices. */
export function FilterPopover({
  analyticsId,
  analyticsCategory,
  chip,
  open,
  onOpenChange,
  className,
  children,
}: FilterPopoverProps) {
  // Trigger and chip get different ids from the same beginning: "status" would give
  // "status-trigger" and "status-button".
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger
        analyticsId={`${analyticsId}-trigger`}
        analyticsCategory={analyticsCategory}
        render={
          <FilterTriggerButton
            {...chip}
            analyticsId={`${analyticsId}-button`}
            analyticsCategory={analyticsCategory}
          />
        }
      />
      <PopoverContent align="start" className={cn("p-0", className)}>
        <CategoryContext value={analyticsCategory}>{children}</CategoryContext>
      </PopoverContent>
    </Popover>
  );
}

interface FilterChoiceProps {
  readonly value: string;
  readonly keywords?: string[];
  readonly isSelected: boolean;
  /** Of one kind the choices exclude each other. */
  readonly kind?: "one" | "several";
  /**
   * Called for a selected choice as well as for an unselected one; the caller works out what the
   * new selection is.
   */
  readonly onToggle: () => void;
  readonly analyticsId: string;
  readonly children: ReactNode;
}

/** One of a filter's choices, which it can combine unless told otherwise. */
export function FilterChoice({
  value,
  keywords,
  isSelected,
  kind = "several",
  onToggle,
  analyticsId,
  children,
}: FilterChoiceProps) {
  const analyticsCategory = use(CategoryContext);
  // The row is a command item and not a Button, so its click is tied to analytics by hand.
  // Selecting the row runs this handler, which is given onToggle.
  const handleSelect = useAnalyticsClick({ analyticsId, analyticsCategory, onClick: onToggle });
  // The attribute is left out when unselected, because React would write false into it as text,
  // and a style that asks only for its presence would still apply.
  const state = isSelected ? { "data-checked": true } : {};
  return (
    <CommandItem value={value} keywords={keywords} aria-checked={isSelected} onSelect={handleSelect}>
      {/* The whole row is the control. */}
      {kind === "several" && (
        <span aria-hidden {...state} className={cn(CHECKBOX_CLASSES)}>
          {isSelected && <CheckMark />}
        </span>
      )}
      {children}
      {kind === "one" && isSelected && <Icon name="IconCheckmark2Small" size={16} className="ml-auto" />}
    </CommandItem>
  );
}

/**
 * The caller decides when there is something to clear; the button is drawn whenever this is
 * rendered.
 */
interface ClearSelectionsProps {
  readonly analyticsId: string;
  readonly onClear: () => void;
  readonly children?: ReactNode;
}

/** Ends a list of choices of which some are selected. */
export function ClearSelections({
  analyticsId,
  onClear,
  children = "Clear all selections",
}: ClearSelectionsProps) {
  // Pressing it calls onClear and doesn't itself close the panel.
  return (
    <div className="border-border border-t p-1">
      <Button
        variant="ghost"
        size="compact"
        className="w-full"
        onClick={onClear}
        analyticsId={analyticsId}
        analyticsCategory={use(CategoryContext)}
      >
        {children}
      </Button>
    </div>
  );
}
