/*
 * Builds the class names of menu buttons from a variant, a size and whether the button is active.
 * Being active has no classes of its own; the compound variants add them for each variant, behind
 * the ordinary ones. Whatever the caller leaves undefined falls back to primary, medium and
 * inactive.
 */
import { cva, type VariantProps } from "class-variance-authority";

/**
 * Shared by secondary and quaternary, which therefore look alike, active or not.
 */
const PLAIN = "text-foreground hover:bg-accent active:bg-accent-strong";

/** The looks of buttons in the editor's menus, laid over those of the kit's buttons. */
export const editorButtonVariants = cva(
  "border border-transparent font-medium text-sm active:translate-none active:scale-none disabled:opacity-50",
  {
    variants: {
      variant: {
        primary: "bg-foreground text-background hover:bg-foreground/85 active:bg-foreground/75",
        secondary: PLAIN,
        tertiary: "bg-muted text-foreground hover:bg-accent-strong",
        quaternary: PLAIN,
        ghost:
          "text-secondary-foreground hover:bg-accent active:bg-accent-strong data-popup-open:bg-accent-strong",
      },
      buttonSize: {
        medium: "px-3 py-2",
        small: "px-2 py-1",
        icon: "size-8 min-w-8 p-0",
        iconSmall: "size-6 min-w-6 p-0",
      },
      active: { true: "", false: "" },
    },
    compoundVariants: [
      { variant: "primary", active: true, className: "bg-foreground/75" },
      { variant: ["secondary", "tertiary", "quaternary"], active: true, className: "bg-accent-strong" },
      {
        variant: "ghost",
        active: true,
        className: "bg-accent-strong text-foreground hover:bg-accent-strong",
      },
    ],
    defaultVariants: { variant: "primary", buttonSize: "medium", active: false },
  },
);

/**
 * Derived from the variants above, so a name added or removed there changes the props of
 * EditorButton too.
 */
export type EditorButtonVariantProps = VariantProps<typeof editorButtonVariants>;
