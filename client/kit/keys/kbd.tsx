/*
 * Draws key caps and lights them up by what `useKeyPressed` reports for their text. The looks are
 * kept in `kbdVariants`, and the cap picks one of them anew each time it renders.
 */
import { cva, type VariantProps } from "class-variance-authority";
import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";
import { useKeyPressed } from "./use-key-pressed";

export const kbdVariants = cva(
  "inline-flex items-center justify-center whitespace-nowrap font-sans tabular-nums",
  {
    variants: {
      variant: {
        default:
          "rounded-sm border border-border bg-accent px-1.5 font-medium text-secondary-foreground dark:border-border-strong",
        pressed: "rounded-sm border border-border-strong bg-accent-strong px-1.5 font-medium text-foreground",
        subtle: "font-normal text-secondary-foreground",
      },
      size: { default: "text-xs" },
    },
    defaultVariants: { variant: "default", size: "default" },
  },
);

export interface KbdProps extends ComponentProps<"kbd">, VariantProps<typeof kbdVariants> {}

/** A key cap, drawn as `kbd`. It lights up while the key that its text names is held down. */
export function Kbd({ variant, size, className, children, ...props }: KbdProps) {
  // Only plain text can name a key; a cap with elements inside watches nothing and so never lights
  // up.
  const isPressed = useKeyPressed(typeof children === "string" ? children.trim() : undefined);
  // A held key overrides the caller's variant, except `subtle`. An unset one stays undefined here
  // and becomes `default` in `kbdVariants`.
  const shown = isPressed && variant !== "subtle" ? "pressed" : variant;
  return (
    <kbd data-slot="kbd" className={cn(kbdVariants({ variant: shown, size }), className)} {...props}>
      {children}
    </kbd>
  );
}
