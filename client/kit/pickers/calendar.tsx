/*
 * Styles the day picker from react-day-picker and swaps in the app's own buttons, icons and week
 * number cells. Props pass through to the picker, which keeps the month and reports selections;
 * this code only adds defaults, classes, a month formatter and replacement parts. In each of those
 * three maps the caller's entries are spread last and win.
 */
import {
  type ChevronProps,
  type ClassNames,
  DayPicker,
  type DayPickerProps,
  type RootProps,
  type WeekNumberProps,
} from "react-day-picker";
import { type ButtonVariant, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { CalendarDayButton } from "./calendar-day-button";

export type CalendarProps = DayPickerProps & {
  /** The look of the buttons that turn the months. */
  buttonVariant?: ButtonVariant;
};

/** One or more months to pick a day or a range from. The mode, the selection and the limits are the caller's. */
export function Calendar({
  buttonVariant = "ghost",
  showOutsideDays = true,
  captionLayout = "label",
  className,
  classNames,
  formatters,
  components,
  ...props
}: CalendarProps) {
  // The merge goes key by key: a caller's class for "day" replaces the whole string built here,
  // including the rounding at the week's edges, and doesn't add to it. The same holds for a
  // replaced part or formatter, while keys the caller leaves out keep their defaults.
  return (
    <DayPicker
      {...props}
      showOutsideDays={showOutsideDays}
      captionLayout={captionLayout}
      className={cn(
        "group/calendar w-fit bg-background p-3 text-sm [--cell-size:24px]",
        "in-data-[slot=card-content]:bg-transparent in-data-[slot=popover-content]:bg-transparent",
        className,
      )}
      classNames={{
        ...partClasses(buttonVariant, captionLayout === "label", props.showWeekNumber === true),
        ...classNames,
      }}
      formatters={{ formatMonthDropdown: shortMonthName, ...formatters }}
      components={{ ...parts, ...components }}
    />
  );
}

/**
 * Builds the class for each part of the picker from the three settings that change the looks: the
 * turn buttons' variant, whether the caption is plain text or sits in drop-downs, and whether a
 * week number opens each row.
 */
function partClasses(
  buttonVariant: ButtonVariant,
  isPlainCaption: boolean,
  hasWeekNumbers: boolean,
): Partial<ClassNames> {
  const turnButton = cn(
    buttonVariants({ variant: buttonVariant, size: "iconXs" }),
    "size-(--cell-size) text-icon-stroke aria-disabled:opacity-50",
  );
  // A selected stretch is rounded at its ends and wherever a week cuts it. With week numbers the
  // row's first child is the number, so the first day is the second child. A range from Saturday
  // 13 to 16 March 2027, in weeks that begin on Sunday, has its start in the last place of a row
  // and gets both roundings.
  return {
    months: "relative flex flex-col gap-x-6 gap-y-4 md:flex-row",
    month: "flex w-full flex-col gap-3",
    nav: "absolute inset-x-0 top-0 flex items-center justify-end gap-1",
    button_previous: turnButton,
    button_next: turnButton,
    // It stands above the navigation's empty part, so that its drop-downs take the clicks.
    month_caption: "relative z-1 flex h-(--cell-size) w-fit items-center ps-1",
    caption_label: isPlainCaption
      ? "select-none font-medium text-sm"
      : "flex h-(--cell-size) select-none items-center gap-0.5 rounded-md ps-1.5 pe-1 font-medium text-sm [&>svg]:text-icon-stroke",
    dropdowns: "-ms-1.5 flex h-(--cell-size) items-center font-medium text-sm",
    dropdown_root:
      "relative rounded-md hover:bg-accent has-focus-visible:ring-2 has-focus-visible:ring-main-500 data-[disabled=true]:opacity-50",
    dropdown: "absolute inset-0 cursor-pointer opacity-0",
    month_grid: "w-full border-collapse",
    weekdays: "flex",
    weekday:
      "w-(--cell-size) flex-1 select-none rounded-md text-center font-normal text-secondary-foreground text-xs",
    week: "mt-1 flex w-full",
    week_number_header: "w-(--cell-size) select-none",
    week_number: "select-none font-normal text-placeholder text-xs tabular-nums",
    day: cn(
      "group/day relative aspect-square size-full min-w-(--cell-size) select-none p-0 text-center",
      "last:data-selected:rounded-e-full",
      hasWeekNumbers ? "nth-2:data-selected:rounded-s-full" : "first:data-selected:rounded-s-full",
    ),
    range_start: "rounded-s-full bg-accent-strong",
    range_middle: "bg-accent-strong",
    range_end: "rounded-e-full bg-accent-strong",
    outside: "text-muted-foreground",
    disabled: "text-placeholder opacity-50",
    hidden: "invisible",
  };
}

/**
 * An undefined locale means the browser's own, so September reads "Sep" in English.
 */
function shortMonthName(month: Date): string {
  return month.toLocaleString(undefined, { month: "short" });
}

// The parts stand outside the view: made anew, they would lose the focus at every change.

const CHEVRONS: Partial<Record<string, IconName>> = { left: "IconChevronLeft", right: "IconChevronRight" };

/**
 * An orientation that CHEVRONS doesn't list, such as the default "down", gets the bottom chevron
 * and no turn in right-to-left pages; left and right are turned by 180 degrees there.
 */
const parts = {
  Root: ({ rootRef, ...props }: RootProps) => <div data-slot="calendar" {...props} ref={rootRef} />,
  Chevron: ({ orientation = "down", className }: ChevronProps) => (
    <Icon
      name={CHEVRONS[orientation] ?? "IconChevronBottom"}
      className={cn(orientation in CHEVRONS && "rtl:rotate-180", className)}
    />
  ),
  DayButton: CalendarDayButton,
  // The week object is taken out of the props so that it isn't passed to the th as an attribute.
  WeekNumber: ({ week: _week, children, ...props }: WeekNumberProps) => (
    <th {...props}>
      <div className="flex size-(--cell-size) items-center justify-center">{children}</div>
    </th>
  ),
};
