import { cva, type VariantProps } from "class-variance-authority";

/** Buttons, selects and inputs that stand as one control; groups inside a group keep their distance. */
export const buttonGroupVariants = cva(
  [
    "flex w-fit items-stretch has-[>[data-slot=button-group]]:gap-2",
    "[&>*]:focus-visible:relative [&>*]:focus-visible:z-10",
    "[&>[data-slot=select-trigger]:not([class*='w-'])]:w-fit [&>input]:flex-1",
    "has-[select[aria-hidden=true]:last-child]:[&>[data-slot=select-trigger]:last-of-type]:rounded-r-md",
  ],
  {
    variants: {
      orientation: {
        horizontal: [
          "[&>*:not(:first-child)]:rounded-l-none [&>*:not(:first-child)]:border-l-0",
          // A menu that is open puts marks for the focus behind its button, which stays the last to be seen.
          // Named by their tags: asked of any element, who is last makes each new line restyle all of a canvas's text.
          "[&>:is(a,button,input):not(:nth-last-child(1_of_:not([data-base-ui-focus-guard],[aria-owns])))]:rounded-r-none",
        ],
        vertical:
          "flex-col [&>*:not(:first-child)]:rounded-t-none [&>*:not(:first-child)]:border-t-0 [&>*:not(:last-child)]:rounded-b-none",
      },
    },
    defaultVariants: { orientation: "horizontal" },
  },
);

export type ButtonGroupVariantProps = VariantProps<typeof buttonGroupVariants>;
