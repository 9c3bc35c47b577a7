/*
 * Styles the Base UI number field as separate parts that a caller puts together: a root, a frame,
 * two step buttons and the input. Base UI does the parsing, stepping and limits, while these
 * wrappers add classes, icons and data attributes. The size is set once on the root and reaches
 * the input through CSS, not through props or a context. The input must therefore stand somewhere
 * inside the root to follow it.
 */
import { NumberField as BaseNumberField } from "@base-ui/react/number-field";
import { useId } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { PartProps } from "@/client/kit/part-props";

/**
 * `size` is a matter of looks alone. It goes out as `data-size` and is not passed to Base UI.
 */
export interface NumberFieldProps extends PartProps<BaseNumberField.Root.Props> {
  size?: "default" | "sm" | "lg";
}

/** A number with buttons that step it. Draws a column for a label and the group. */
export function NumberField({ id, size = "default", className, ...props }: NumberFieldProps) {
  // Called even when the caller passes an id, because hooks must run on every render. The caller's
  // id wins below.
  const ownId = useId();
  return (
    <BaseNumberField.Root
      data-slot="number-field"
      {...props}
      id={id ?? ownId}
      data-size={size}
      className={cn("group/number-field flex w-full flex-col items-start gap-2", className)}
    />
  );
}

/** The frame around the buttons and the input. */
export function NumberFieldGroup({ className, ...props }: PartProps<BaseNumberField.Group.Props>) {
  // The input draws no outline of its own, so the frame shows focus and errors for it:
  // `focus-within` and `has-aria-invalid` react to what happens inside.
  return (
    <BaseNumberField.Group
      data-slot="number-field-group"
      {...props}
      className={cn(
        "relative flex w-full justify-between rounded-md border border-border-strong bg-background text-base shadow-button transition-[border-color,box-shadow] sm:text-sm dark:bg-elevation-1",
        "focus-within:border-main-500 focus-within:ring-3 focus-within:ring-main-500/30",
        "has-aria-invalid:border-destructive has-aria-invalid:focus-within:ring-destructive/30",
        "data-disabled:pointer-events-none data-disabled:opacity-64",
        className,
      )}
    />
  );
}

/**
 * On touch screens an invisible `after` box widens the target to at least 44px (11 times 4px)
 * without changing the layout. It is placed against the button, which is why `relative` has to
 * stay.
 */
const stepClasses = [
  "relative flex shrink-0 cursor-pointer items-center justify-center px-2.5 text-icon-stroke outline-none transition-colors hover:bg-accent hover:text-foreground",
  "disabled:pointer-events-none disabled:opacity-50",
  // A fingertip needs more room than the button shows.
  "pointer-coarse:after:absolute pointer-coarse:after:size-full pointer-coarse:after:min-h-11 pointer-coarse:after:min-w-11",
];

/**
 * The inner corner is 1px tighter than the frame's, because the button lies inside the frame's 1px
 * border. `rounded-s` follows the writing direction.
 */
export function NumberFieldDecrement({ className, ...props }: PartProps<BaseNumberField.Decrement.Props>) {
  return (
    <BaseNumberField.Decrement
      data-slot="number-field-decrement"
      {...props}
      className={cn(stepClasses, "rounded-s-[calc(var(--radius-md)-1px)]", className)}
    >
      <Icon name="IconMinusSmall" />
    </BaseNumberField.Decrement>
  );
}

/**
 * The counterpart at the other end, rounded on the end side. The icon is fixed: children passed by
 * a caller are replaced by it.
 */
export function NumberFieldIncrement({ className, ...props }: PartProps<BaseNumberField.Increment.Props>) {
  return (
    <BaseNumberField.Increment
      data-slot="number-field-increment"
      {...props}
      className={cn(stepClasses, "rounded-e-[calc(var(--radius-md)-1px)]", className)}
    >
      <Icon name="IconPlusSmall" />
    </BaseNumberField.Increment>
  );
}

export function NumberFieldInput({ className, ...props }: PartProps<BaseNumberField.Input.Props>) {
  // The heights leave room for the frame's two 1px borders: 34px here makes a 36px control, and
  // from the `sm` breakpoint 30px makes 32px. The other two sizes shrink by the same 4px there.
  // For `default` there is no rule of its own, as the first line already covers it.
  return (
    <BaseNumberField.Input
      data-slot="number-field-input"
      {...props}
      className={cn(
        "h-8.5 w-full min-w-0 grow bg-transparent px-3 text-center tabular-nums outline-none sm:h-7.5",
        "group-data-[size=sm]/number-field:h-7.5 group-data-[size=sm]/number-field:sm:h-6.5",
        "group-data-[size=lg]/number-field:h-9.5 group-data-[size=lg]/number-field:sm:h-8.5",
        className,
      )}
    />
  );
}
