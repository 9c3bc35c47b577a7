import type { ComponentProps } from "react";
import {
  type ButtonGroupVariantProps,
  buttonGroupVariants,
} from "@/client/kit/buttons/button-group-variants";
import { cn } from "@/client/kit/cn";

/** Joins buttons, selects and inputs into one control. Draws a `div`. */
export function ButtonGroup({
  orientation,
  className,
  ...props
}: ComponentProps<"div"> & ButtonGroupVariantProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would belong to a form.
    <div
      role="group"
      data-slot="button-group"
      data-orientation={orientation}
      {...props}
      className={cn(buttonGroupVariants({ orientation }), className)}
    />
  );
}
