import { cva } from "class-variance-authority";

/** Above the page and below nothing: a floating layer stacks its own content. */
export const POSITIONER_CLASSES = "isolate z-50 outline-none";

export const menuPopupClasses = [
  "max-h-(--available-height) max-w-[calc(100vw-1rem)] origin-(--transform-origin) overflow-y-auto overflow-x-hidden overscroll-contain rounded-lg bg-popover p-1 text-foreground shadow-popover outline-none",
  "transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0 data-instant:transition-none",
];

export const menuItemVariants = cva(
  [
    "relative flex min-h-7 cursor-default select-none items-center gap-2 rounded-md px-2 py-1 text-sm outline-none",
    "data-highlighted:bg-accent data-disabled:pointer-events-none data-disabled:opacity-50",
    "[&>svg]:pointer-events-none [&>svg]:shrink-0 [&>svg]:text-icon-stroke",
  ],
  {
    variants: {
      variant: {
        default: "",
        danger: [
          "data-highlighted:bg-destructive-subtle data-highlighted:text-destructive-subtle-foreground",
          "data-highlighted:[&>svg]:text-destructive-subtle-foreground",
        ],
      },
      /** Lines plain rows up with rows that have a check mark before their text. */
      inset: { true: "pl-8", false: "" },
    },
    defaultVariants: { variant: "default", inset: false },
  },
);

export type MenuItemVariant = "default" | "danger";

/** A row that opens a submenu stays highlighted while the submenu is open. */
export const SUB_TRIGGER_CLASSES = "data-popup-open:bg-accent";
export const MENU_LABEL_CLASSES = "px-2 pt-1.5 pb-1 font-semibold text-muted-foreground text-xs";
export const MENU_SEPARATOR_CLASSES = "-mx-1 my-1 h-px bg-border";
