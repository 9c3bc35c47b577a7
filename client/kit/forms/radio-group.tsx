/*
 * Styles Base UI radios as a vertical group of round marks, and adds a ready-made option with a
 * name and a description. The group holds the chosen value and each item just states its own, so
 * items need a group around them. Clicks on an item pass through the analytics hook before they
 * reach Base UI.
 */
import { Radio } from "@base-ui/react/radio";
import { RadioGroup as BaseRadioGroup } from "@base-ui/react/radio-group";
import { useId } from "react";
import { cn } from "@/client/kit/cn";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { Label } from "./label";

/** One choice out of a few that all stay in view. */
export function RadioGroup<Value>({ className, ...props }: PartProps<BaseRadioGroup.Props<Value>>) {
  return <BaseRadioGroup data-slot="radio-group" {...props} className={cn("grid gap-3", className)} />;
}

/**
 * The analytics props are taken out of the rest below, so they don't travel on to the radio.
 */
export interface RadioGroupItemProps extends PartProps<Radio.Root.Props>, AnalyticsProps {}

/** The round mark of one choice; its label stands beside it. */
export function RadioGroupItem({
  className,
  analyticsId,
  analyticsCategory,
  onClick,
  ...props
}: RadioGroupItemProps) {
  // Takes in the caller's `onClick`, and the result is set after the spread, so the two can't
  // displace each other.
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  // The `after` box reaches 4px beyond the inside of the border on each side, which makes the 16px
  // mark clickable across 22px.
  return (
    <Radio.Root
      data-slot="radio-group-item"
      {...props}
      onClick={handleClick}
      className={cn(
        "relative flex size-4 shrink-0 items-center justify-center rounded-full border border-input outline-none transition-[border-color,box-shadow]",
        "after:absolute after:-inset-1 data-checked:border-primary",
        "focus-visible:border-main-500 focus-visible:ring-3 focus-visible:ring-main-500/50",
        "aria-invalid:border-destructive aria-invalid:ring-destructive/30",
        "data-disabled:cursor-not-allowed data-disabled:opacity-50",
        className,
      )}
    >
      <Radio.Indicator
        data-slot="radio-group-indicator"
        className="size-2 rounded-full bg-primary data-unchecked:hidden"
      />
    </Radio.Root>
  );
}

/**
 * `value` is what the group reports when this option is chosen, so it must differ from its
 * neighbours' values.
 */
interface RadioOptionProps {
  readonly value: string;
  readonly label: string;
  readonly description: string;
}

/** A choice with its name and a line about it. Draws a `div`. */
export function RadioOption({ value, label, description }: RadioOptionProps) {
  // Three ids, because the label wraps both texts: clicking either one chooses the option, but
  // `aria-labelledby` points at the name alone. Without it the description would be read as part
  // of the name instead of as a description.
  const id = useId();
  const nameId = useId();
  const aboutId = useId();
  return (
    <div className="flex items-start gap-2.5">
      <RadioGroupItem
        id={id}
        value={value}
        aria-labelledby={nameId}
        aria-describedby={aboutId}
        className="mt-0.5"
      />
      <Label htmlFor={id} className="flex-col items-start gap-0.5">
        <span id={nameId}>{label}</span>
        <span id={aboutId} className="font-normal text-secondary-foreground text-xs">
          {description}
        </span>
      </Label>
    </div>
  );
}
