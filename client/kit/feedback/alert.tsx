import type { ComponentProps } from "react";
import { type AlertVariantProps, alertVariants } from "@/client/kit/buttons/alert-variants";
import { cn } from "@/client/kit/cn";

/**
 * A message box inside a page; an icon among its direct children stands before the text. A note and a warning belong
 * to the page and wait to be read, the others interrupt who hears it.
 */
export function Alert({ variant, className, ...props }: ComponentProps<"div"> & AlertVariantProps) {
  const role = variant === "note" || variant === "warning" ? "note" : "alert";
  return (
    <div role={role} data-slot="alert" {...props} className={cn(alertVariants({ variant }), className)} />
  );
}

export function AlertTitle({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      data-slot="alert-title"
      {...props}
      className={cn("col-start-2 line-clamp-1 min-h-4 font-medium", className)}
    />
  );
}

export function AlertDescription({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      data-slot="alert-description"
      {...props}
      className={cn(
        "col-start-2 grid justify-items-start gap-1 text-secondary-foreground text-sm [&_p]:leading-relaxed",
        className,
      )}
    />
  );
}
