import { cva, type VariantProps } from "class-variance-authority";
import { cn } from "@/client/kit/cn";

const buttonClasses = cva(
  [
    "inline-flex shrink-0 cursor-pointer select-none items-center justify-center gap-2 whitespace-nowrap rounded-md font-medium text-base",
    "transition-colors duration-150",
    "active:translate-y-[0.5px] active:scale-99 active:transition-none",
    "focus-visible:outline-2 focus-visible:outline-primary focus-visible:outline-offset-2",
    "disabled:pointer-events-none disabled:cursor-not-allowed disabled:opacity-45 disabled:shadow-none",
    "aria-disabled:pointer-events-none aria-disabled:cursor-not-allowed aria-disabled:opacity-45 aria-disabled:shadow-none",
  ],
  {
    variants: {
      // In a contrast theme, in which nothing is filled, an edge tells buttons from text.
      variant: {
        base: "font-normal",
        primary:
          "forced-colors:border bg-primary text-primary-foreground shadow-button hover:bg-primary-hover",
        destructive:
          "forced-colors:border bg-destructive-fill text-destructive-fill-foreground shadow-destructive hover:bg-destructive-fill/90",
        destructiveSubtle:
          "forced-colors:border bg-destructive-subtle/80 text-destructive-subtle-foreground shadow-destructive hover:bg-destructive-subtle",
        warningSubtle:
          "forced-colors:border bg-warning-subtle/80 text-warning-subtle-foreground shadow-warning hover:bg-warning-subtle",
        secondary:
          "forced-colors:border bg-accent text-foreground hover:bg-accent-strong data-popup-open:bg-accent-strong",
        outline: "bg-elevation-1 text-foreground border border-border hover:border-border-strong",
        ghost: "text-foreground hover:bg-accent data-popup-open:bg-accent",
        link: [
          "text-link underline-offset-4 hover:underline active:translate-none active:scale-none",
          // Within a sentence the colour alone doesn't tell it from the words around.
          "[&.inline:not(:hover)]:decoration-current/35 [&.inline]:underline",
        ],
        icon: "text-icon-stroke hover:text-placeholder",
        contrast:
          "forced-colors:border bg-foreground text-background hover:bg-foreground/90 active:bg-foreground/80",
      },
      size: {
        md: "h-10 px-4 py-2",
        sm: "h-8 px-3 text-sm",
        /** What stands over a list: filters, search, sort and the main action beside them. */
        compact: "h-7 gap-1.5 px-2.5 text-sm",
        xs: "h-6 px-1.5 text-xs",
        xxs: "h-5 px-1 text-xxs",
        lg: "h-11 px-8",
        icon: "size-10",
        iconSm: "size-8",
        iconCompact: "size-7",
        iconXs: "size-6",
        fitContent: "",
        iconRounded: "size-10 rounded-full",
        iconSmRounded: "size-8 rounded-full",
        iconXsRounded: "size-6 rounded-full",
      },
    },
    // Stands at a page's margin with its edge 8 px outside, so that its text is on the margin.
    compoundVariants: [{ variant: "ghost", size: "compact", className: "px-2" }],
    defaultVariants: { variant: "primary", size: "md" },
  },
);

export type ButtonVariantProps = VariantProps<typeof buttonClasses>;
export type ButtonVariant = NonNullable<ButtonVariantProps["variant"]>;
export type ButtonSize = NonNullable<ButtonVariantProps["size"]>;

/** The look of everything that is clicked: buttons, links and the triggers of menus, dialogs and popovers. */
export function buttonVariants(options?: ButtonVariantProps): string {
  return cn(buttonClasses(options));
}
