/*
 * Draws one day of the calendar grid as a button and turns the day picker's modifiers into data
 * attributes and classes. It also moves the browser's focus to the day that the picker marks as
 * focused, which is what makes arrow keys work.
 */
import { useEffect, useRef } from "react";
import type { DayButtonProps } from "react-day-picker";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";

/** One day of a `Calendar`. Draws a `button` that says in its data attributes how the day is selected. */
export function CalendarDayButton({ day, modifiers, className, ...props }: DayButtonProps) {
  const button = useRef<HTMLElement>(null);
  // True for both ends: with 10 to 13 selected, 10 and 13 get the primary colours, 11 and 12
  // don't.
  const isRangeEnd = Boolean(modifiers.range_start || modifiers.range_end);
  // Days in a range count as selected too, so ends and middle are ruled out to leave only a day
  // picked by itself.
  const isSelectedSingle = Boolean(modifiers.selected && !isRangeEnd && !modifiers.range_middle);

  // The calendar moves its focus day, the browser's focus follows.
  useEffect(() => {
    if (modifiers.focused) button.current?.focus();
  }, [modifiers.focused]);

  // False becomes undefined so that React leaves the attribute out; a plain false would be written
  // as the text "false".
  return (
    <Button
      {...props}
      ref={button}
      variant="ghost"
      size="icon"
      analyticsId="calendar-day-button"
      analyticsCategory="calendar"
      data-day={day.date.toLocaleDateString()}
      data-selected-single={isSelectedSingle || undefined}
      data-range-start={modifiers.range_start || undefined}
      data-range-end={modifiers.range_end || undefined}
      data-range-middle={modifiers.range_middle || undefined}
      className={cn(
        "aspect-square size-auto w-full min-w-(--cell-size) flex-col gap-0.5 rounded-full font-normal text-inherit text-sm tabular-nums leading-none",
        "focus-visible:z-10 focus-visible:outline-none focus-visible:ring-3 focus-visible:ring-main-500/50",
        // The day's cell fades already.
        "disabled:opacity-100 aria-disabled:opacity-100",
        "[&>span]:text-xs [&>span]:opacity-70",
        modifiers.today && "bg-accent-strong font-medium",
        modifiers.range_middle && "rounded-none bg-transparent",
        (isSelectedSingle || isRangeEnd) && "bg-primary text-primary-foreground hover:bg-primary-hover",
        className,
      )}
    />
  );
}
