/*
 * Builds the class list for a one-line text field from a variant and a size, and draws a plain
 * `input` with it. The props type swaps the native numeric `size` attribute for the size names of
 * the class table, which is why the native one is omitted.
 */
import { cva, type VariantProps } from "class-variance-authority";
import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";

/**
 * With `unstyled` and `fitContent` just the shared classes remain, so a caller can set border,
 * height and padding through `className`.
 */
export const inputVariants = cva(
  [
    "flex rounded-md outline-none transition-[color,border-color,box-shadow] placeholder:text-placeholder",
    "selection:bg-primary selection:text-primary-foreground",
    "disabled:pointer-events-none disabled:cursor-not-allowed disabled:opacity-50",
    "aria-invalid:border-destructive aria-invalid:outline-2 aria-invalid:outline-destructive/30 aria-invalid:outline-solid",
  ],
  {
    variants: {
      variant: {
        default:
          "border border-border-strong bg-transparent shadow-button focus-visible:border-foreground dark:bg-elevation-1",
        unstyled: "",
      },
      size: {
        default: "h-9 min-w-0 px-3 py-1 text-base md:text-sm",
        sm: "h-8 min-w-0 px-3 py-1 text-sm md:text-xs",
        fitContent: "",
      },
    },
    defaultVariants: { variant: "default", size: "default" },
  },
);

export interface InputProps
  extends Omit<ComponentProps<"input">, "size">,
    VariantProps<typeof inputVariants>,
    AnalyticsProps {}

/** A field for one line of text. Draws an `input`. */
export function Input({
  variant,
  size,
  className,
  // What people type into is named like every control, but never recorded.
  analyticsId: _id,
  analyticsCategory: _category,
  ...props
}: InputProps) {
  // The analytics props were taken out above so that they don't reach the DOM element.
  return <input data-slot="input" {...props} className={cn(inputVariants({ variant, size }), className)} />;
}
Input.displayName = "Input";
