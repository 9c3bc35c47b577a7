/*
 * Styles the parts of the Base UI select: a trigger that looks like a button, a popup with its
 * scroll arrows, options and separators. Root and value are passed through unchanged, so state,
 * keyboard handling and the link between trigger and list stay with Base UI. The caller nests the
 * parts, with the options as children of the content. Trigger and options send their clicks
 * through the analytics hook, and the popup leaves its focus handling to a shared hook.
 */
import { Select as BaseSelect } from "@base-ui/react/select";
import type { ComponentProps, ReactNode } from "react";
import { Separator } from "@/client/kit/basics/separator";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { usePopupFocus } from "@/client/kit/overlays/popup-focus";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { FIELD_EDGE_CLASSES } from "./field-edge";

/** One choice out of a list that opens. Draws no element of its own. */
export const Select = BaseSelect.Root;

/** The chosen option's label, from the root's `items`. */
export const SelectValue = BaseSelect.Value;

/**
 * The keys double as the allowed values of `chevronSize`.
 */
const CHEVRON_SIZES = { xs: 12, sm: 14, md: 16, lg: 20 };

export interface SelectTriggerProps
  extends PartProps<BaseSelect.Trigger.Props>,
    ButtonVariantProps,
    AnalyticsProps {
  /**
   * Separate from `size`, which sets the button's own classes: a larger trigger keeps its `sm`
   * chevron unless this is passed too.
   */
  chevronSize?: keyof typeof CHEVRON_SIZES;
}

/** The button that shows the choice and opens the list. */
export function SelectTrigger({
  variant = "outline",
  size = "sm",
  chevronSize = "sm",
  className,
  children,
  analyticsId,
  analyticsCategory,
  onClick,
  ...props
}: SelectTriggerProps) {
  // The caller's `onClick` is handed to the hook instead of staying in the rest props, where the
  // handler set after the spread would discard it.
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  // `min-w-0` and the truncated direct `span` children let a long choice be cut off in a narrow
  // row, while the chevron is `shrink-0` and keeps its size. The field edge belongs to the outline
  // look alone; other variants keep the plain button's.
  return (
    <BaseSelect.Trigger
      data-slot="select-trigger"
      {...props}
      onClick={handleClick}
      className={cn(
        buttonVariants({ variant, size }),
        "min-w-0 justify-between data-placeholder:text-muted-foreground [&>span]:truncate",
        variant === "outline" && FIELD_EDGE_CLASSES,
        className,
      )}
    >
      {children}
      <BaseSelect.Icon className="flex shrink-0 opacity-50">
        <Icon name="IconChevronBottom" size={CHEVRON_SIZES[chevronSize]} />
      </BaseSelect.Icon>
    </BaseSelect.Trigger>
  );
}

/**
 * The props meant for the positioner and not for the popup. A further one has to be added here,
 * taken out in `SelectContent` and handed to the positioner there; otherwise it would end up on
 * the popup with the rest props.
 */
type Placement = Pick<
  BaseSelect.Positioner.Props,
  | "side"
  | "sideOffset"
  | "align"
  | "alignOffset"
  | "alignItemWithTrigger"
  | "arrowPadding"
  | "collisionAvoidance"
  | "collisionBoundary"
  | "collisionPadding"
>;

export interface SelectContentProps extends PartProps<BaseSelect.Popup.Props>, Placement {
  /**
   * Classes for the scrolling list inside, whereas `className` goes to the popup around it.
   */
  viewportClassName?: string | undefined;
  /** Stand over and under the options without being any: a heading, a link. */
  header?: ReactNode;
  footer?: ReactNode;
}

/** The list of options. */
export function SelectContent({
  side = "bottom",
  sideOffset = 4,
  align = "start",
  alignOffset,
  alignItemWithTrigger = false,
  arrowPadding,
  collisionAvoidance,
  collisionBoundary,
  collisionPadding,
  className,
  viewportClassName,
  header,
  footer,
  children,
  finalFocus,
  ref,
  ...props
}: SelectContentProps) {
  // `ref` and `finalFocus` are taken out of the rest props for this hook. Its result is spread
  // after them, so the hook has the last word on focus.
  const focus = usePopupFocus({ ref, finalFocus });
  // Below or beside the trigger, the popup is at least as wide as the trigger and never under
  // 8rem: a 200px trigger gives 200px, a 90px one gives 128px. The list's height is capped at the
  // free height less the trigger's and 16px, so 600px free and a 32px trigger leave 552px; the
  // fallbacks give 336px. With `alignItemWithTrigger` the popup lies over the trigger, so these
  // two limits don't apply. Header and footer stand outside the list and don't scroll with the
  // options.
  return (
    <BaseSelect.Portal>
      <BaseSelect.Positioner
        // A list opened in a dialog, a drawer or a popover lies above it.
        className="isolate z-60 outline-none"
        {...{ side, sideOffset, align, alignOffset, alignItemWithTrigger, arrowPadding }}
        {...{ collisionAvoidance, collisionBoundary, collisionPadding }}
      >
        <BaseSelect.Popup
          data-slot="select-content"
          {...props}
          {...focus}
          className={cn(
            "relative min-w-32 max-w-[calc(100vw-1rem)] origin-(--transform-origin) overflow-y-auto overflow-x-hidden rounded-lg bg-popover text-foreground shadow-popover outline-none",
            "not-data-[side=none]:max-h-(--available-height)",
            "transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0",
            !alignItemWithTrigger && "min-w-[max(8rem,var(--anchor-width))]",
            className,
          )}
        >
          {header}
          <SelectScrollUpButton />
          <BaseSelect.List
            className={cn(
              "scroll-py-1 overflow-y-auto overscroll-contain p-1",
              !alignItemWithTrigger &&
                "max-h-[calc(var(--available-height,384px)-var(--anchor-height,32px)-16px)] w-full",
              viewportClassName,
            )}
          >
            {children}
          </BaseSelect.List>
          <SelectScrollDownButton />
          {footer}
        </BaseSelect.Popup>
      </BaseSelect.Positioner>
    </BaseSelect.Portal>
  );
}

/**
 * Analytics props are set per option, so a single choice can be named on its own.
 */
export interface SelectItemProps extends PartProps<BaseSelect.Item.Props>, AnalyticsProps {
  /** A second, quieter line. */
  subtext?: ReactNode;
}

/** One option. */
export function SelectItem({
  subtext,
  className,
  children,
  analyticsId,
  analyticsCategory,
  onClick,
  ...props
}: SelectItemProps) {
  // Works as in the trigger: the hook receives the caller's handler, and its result takes the
  // place of `onClick`.
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  // `subtext` stays outside `ItemText`, so it isn't part of the option's label. The right padding
  // of 32px keeps room for the check mark, which is positioned absolutely and would otherwise
  // cover a long label.
  return (
    <BaseSelect.Item
      data-slot="select-item"
      {...props}
      onClick={handleClick}
      className={cn(
        "relative flex min-h-7 w-full cursor-default select-none items-center rounded-md py-1 pr-8 pl-2 text-sm outline-none",
        "data-highlighted:bg-accent data-disabled:pointer-events-none data-disabled:opacity-50",
        className,
      )}
    >
      <span className="flex min-w-0 flex-col">
        <BaseSelect.ItemText className="flex items-center gap-2">{children}</BaseSelect.ItemText>
        {subtext && <span className="text-secondary-foreground text-xs">{subtext}</span>}
      </span>
      <BaseSelect.ItemIndicator className="absolute right-2 flex">
        <Icon name="IconCheckmark2" size={12} />
      </BaseSelect.ItemIndicator>
    </BaseSelect.Item>
  );
}

/** A hairline between groups of options. */
export function SelectSeparator({ className, ...props }: ComponentProps<typeof Separator>) {
  // A list of options holds nothing else for screen readers.
  return (
    <Separator
      role="presentation"
      aria-orientation={undefined}
      {...props}
      className={cn("-mx-1 my-1 w-auto", className)}
    />
  );
}

/**
 * The arrows lie over the list instead of taking up height, so the options don't jump when an
 * arrow appears or goes. Their reference is the popup, which is `relative`.
 */
const scrollArrowClasses =
  "pointer-events-auto absolute inset-x-0 z-10 flex h-7 cursor-default items-center justify-center text-icon-stroke";

/**
 * Base UI handles the scrolling and decides when the arrow shows; this adds its look.
 */
function SelectScrollUpButton() {
  // The background is solid for the upper half and then fades out, so options seem to slide away
  // under the arrow instead of being cut off.
  return (
    <BaseSelect.ScrollUpArrow
      className={cn(scrollArrowClasses, "top-0 bg-linear-to-b from-50% from-popover to-transparent")}
    >
      <Icon name="IconChevronTop" />
    </BaseSelect.ScrollUpArrow>
  );
}

function SelectScrollDownButton() {
  // The same fade turned round, solid at the bottom edge of the popup.
  return (
    <BaseSelect.ScrollDownArrow
      className={cn(scrollArrowClasses, "bottom-0 bg-linear-to-t from-50% from-popover to-transparent")}
    >
      <Icon name="IconChevronBottom" />
    </BaseSelect.ScrollDownArrow>
  );
}
