import { cva, type VariantProps } from "class-variance-authority";

/** The inline message box: an icon among its direct children opens a first column for itself. */
export const alertVariants = cva(
  [
    "relative grid w-full grid-cols-[0_1fr] items-start gap-y-0.5 rounded-lg border px-4 py-3 text-sm",
    "has-[>svg]:grid-cols-[16px_1fr] has-[>svg]:gap-x-3",
    "[&>svg]:size-4 [&>svg]:translate-y-0.5 [&>svg]:text-current",
  ],
  {
    variants: {
      variant: {
        default: "border-border bg-card text-foreground",
        /** Something to know. */
        note: "border-transparent bg-accent text-foreground",
        /** Something to heed before going on. */
        warning:
          "border-transparent bg-warning-subtle text-warning-subtle-foreground *:data-[slot=alert-description]:text-warning-subtle-foreground",
        destructive:
          "border-border bg-card text-destructive *:data-[slot=alert-description]:text-destructive/90",
      },
    },
    defaultVariants: { variant: "default" },
  },
);

export type AlertVariantProps = VariantProps<typeof alertVariants>;
