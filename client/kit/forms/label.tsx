import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

/** The name of a form control. Draws a `label`. */
export function Label({ className, ...props }: ComponentProps<"label">) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: callers name the control with `htmlFor` or wrap it.
    <label
      data-slot="label"
      {...props}
      className={cn(
        "flex select-none items-center gap-2 font-medium text-sm [&[for]]:cursor-pointer",
        // It fades with the control just before it, and with a row that is disabled as a whole.
        "[:disabled+&]:pointer-events-none [:disabled+&]:opacity-50",
        "in-data-[disabled=true]:pointer-events-none in-data-[disabled=true]:opacity-50",
        className,
      )}
    />
  );
}
