/*
 * Turns a choice of variant, size and corner shape into the class string of a small inline label.
 * The class table stays private to the module, so callers reach it through `badgeVariants`, which
 * runs the joined classes through `cn`, while the props type is derived from the same table.
 */
import { cva, type VariantProps } from "class-variance-authority";
import { cn } from "@/client/kit/cn";

/**
 * The hover colours sit behind `[a&]`, so they apply only where the badge is drawn as an `a`; a
 * plain `span` doesn't react to the pointer.
 */
const badgeClasses = cva(
  [
    "inline-flex w-fit shrink-0 items-center justify-center gap-1 overflow-hidden whitespace-nowrap border font-medium",
    "transition-colors [&>svg]:pointer-events-none [&>svg]:size-3",
    "focus-visible:outline-2 focus-visible:outline-primary focus-visible:outline-offset-2",
    "aria-invalid:border-destructive aria-invalid:ring-2 aria-invalid:ring-destructive/25",
  ],
  {
    variants: {
      variant: {
        default: "border-main-200 bg-main-50 text-link [a&]:hover:bg-main-100",
        secondary: "border-transparent bg-accent text-secondary-foreground [a&]:hover:bg-accent-strong",
        destructive:
          "border-transparent bg-destructive-fill text-destructive-fill-foreground [a&]:hover:bg-destructive-fill/90",
        outline: "border-border text-foreground [a&]:hover:bg-accent",
        warning:
          "border-transparent bg-warning-subtle text-warning-subtle-foreground [a&]:hover:bg-warning-subtle/75",
        success:
          "border-success/35 bg-success-subtle text-success-subtle-foreground [a&]:hover:bg-success-subtle/75",
        ghost: "border-border/60 bg-accent text-foreground",
        contrast: "border-transparent bg-foreground text-background",
      },
      size: {
        default: "px-2 py-0.5 text-xs",
        xs: "h-4 px-1 text-xxs",
        sm: "h-5 px-1.5 text-xxs",
        lg: "px-3 py-1 text-base",
      },
      rounded: {
        default: "rounded-md",
        full: "rounded-full",
      },
    },
    compoundVariants: [
      { size: "sm", rounded: "full", variant: ["contrast", "success", "outline"], className: "px-2" },
    ],
    defaultVariants: { variant: "default", size: "default", rounded: "default" },
  },
);

export type BadgeVariantProps = VariantProps<typeof badgeClasses>;

/**
 * Without options the three defaults apply; an option passed as null leaves out that group's
 * classes instead.
 */
export function badgeVariants(options?: BadgeVariantProps): string {
  // cva only joins: a small, full, outlined badge comes out with `px-1.5` from its size and `px-2`
  // from the compound entry, and `cn` settles which one stays.
  return cn(badgeClasses(options));
}
