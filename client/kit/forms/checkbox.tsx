/*
 * Wraps the Base UI checkbox so that a single `checked` prop carries three states, and sends
 * clicks through the analytics hook. `Checkbox` splits the prop into the two that the base part
 * takes and draws `CheckMark` inside its indicator. The classes and the mark are exported too, for
 * rows that draw a box without the control; the colours then depend on the row setting the same
 * data attributes.
 */
import { Checkbox as BaseCheckbox } from "@base-ui/react/checkbox";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";

/**
 * Both state props of the base are taken out, because `checked` gets a wider type here and
 * `indeterminate` is derived from it.
 */
export interface CheckboxProps
  extends Omit<PartProps<BaseCheckbox.Root.Props>, "checked" | "indeterminate">,
    AnalyticsProps {
  /** "indeterminate" stands for a box over several others of which some are checked. */
  checked?: boolean | "indeterminate" | undefined;
}

/** The look of a box, for those that stand in lists too long for a whole control on every row. */
export const CHECKBOX_CLASSES = [
  "relative flex size-3.5 shrink-0 items-center justify-center rounded-[4px] border border-input outline-none transition-[border-color,box-shadow]",
  "after:absolute after:-inset-1.5",
  "data-checked:border-primary data-indeterminate:border-primary data-checked:bg-primary data-indeterminate:bg-primary",
  "focus-visible:border-main-500 focus-visible:ring-3 focus-visible:ring-main-500/50",
  "aria-invalid:border-destructive aria-invalid:ring-destructive/30",
  "data-disabled:cursor-not-allowed data-disabled:opacity-50",
];

export function Checkbox({
  checked,
  className,
  analyticsId,
  analyticsCategory,
  onClick,
  ...props
}: CheckboxProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  // A mixed box is passed on as unchecked, so a click on it reports `true` and chooses all. An
  // undefined `checked` goes through as it is, which leaves the box to keep its own state.
  const isIndeterminate = checked === "indeterminate";
  return (
    <BaseCheckbox.Root
      data-slot="checkbox"
      {...props}
      checked={isIndeterminate ? false : checked}
      indeterminate={isIndeterminate}
      onClick={handleClick}
      className={cn(CHECKBOX_CLASSES, className)}
    >
      <BaseCheckbox.Indicator
        data-slot="checkbox-indicator"
        className="flex data-unchecked:hidden data-indeterminate:flex"
      >
        <CheckMark isIndeterminate={isIndeterminate} />
      </BaseCheckbox.Indicator>
    </BaseCheckbox.Root>
  );
}

/** What stands in a box that isn't empty. */
export function CheckMark({ isIndeterminate = false }: { isIndeterminate?: boolean }) {
  return (
    <Icon
      name={isIndeterminate ? "IconMinusSmall" : "IconCheckmark2Small"}
      size={10}
      className="text-primary-foreground [&_path]:[stroke-width:22px]"
    />
  );
}
