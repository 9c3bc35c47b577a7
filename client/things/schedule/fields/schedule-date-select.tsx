/*
 * Lets a day be picked from a popover calendar while the caller keeps the value. The calendar
 * works with Date objects on the computer's own clock, and the value is a luxon day of some time
 * zone, so days are rebuilt from year, month and day on the way in. On the way out a pick goes to
 * the caller first, then the popover closes.
 */
import { DateTime } from "luxon";
import { type ReactNode, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { FIELD_EDGE_CLASSES } from "@/client/kit/forms/field-edge";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Calendar } from "@/client/kit/pickers/calendar";
import { formatScheduleDate } from "@/client/things/schedule/describe-schedule";
import { weekStartDay } from "@/client/things/schedule/schedule";

interface ScheduleDateSelectProps {
  readonly id?: string | undefined;
  readonly value: DateTime | undefined;
  readonly onChange: (day: DateTime) => void;
  /** The first day that can be picked; any day unless given. */
  readonly firstDay?: DateTime;
  readonly align?: "start" | "end";
  /** The calendar is then as wide, too. */
  readonly fullWidth?: boolean;
  readonly disabled?: boolean;
  readonly analyticsId: string;
  /** Stands before the date. */
  readonly icon?: ReactNode;
  /**
   * Is joined with the shown date, as in "End date: December 10, 2026", because an aria-label
   * replaces the button's own text for screen readers.
   */
  readonly "aria-label"?: string;
}

/** A button with a day, which opens a calendar to pick another. */
export function ScheduleDateSelect({
  id,
  value,
  onChange,
  firstDay,
  align = "start",
  fullWidth = false,
  disabled = false,
  analyticsId,
  icon,
  "aria-label": name,
}: ScheduleDateSelectProps) {
  const [isOpen, setIsOpen] = useState(false);
  const text = value ? formatScheduleDate(value) : "Select date";
  // Undefined without a value: the calendar then has no day selected.
  const shownDay = value && calendarDay(value);
  const pick = (day: Date) => {
    // The result is in luxon's default zone, not in that of the value, so its year, month and day
    // are what counts, not its moment.
    onChange(DateTime.fromJSDate(day));
    setIsOpen(false);
  };
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        id={id}
        disabled={disabled}
        analyticsId={analyticsId}
        analyticsCategory="schedule"
        render={
          <Button
            type="button"
            variant="outline"
            size="sm"
            aria-label={name && `${name}: ${text}`}
            className={cn("justify-between", FIELD_EDGE_CLASSES, fullWidth && "w-full")}
          >
            <span className={cn("flex items-center gap-2", !value && "text-muted-foreground")}>
              {icon}
              {text}
            </span>
            <Icon name="IconChevronBottom" size={14} className="opacity-50" />
          </Button>
        }
      />
      <PopoverContent
        align={align}
        aria-label="Pick a day"
        className={cn("p-0", fullWidth ? "w-(--anchor-width)" : "w-fit")}
      >
        <Calendar
          mode="single"
          required
          autoFocus
          className={cn(fullWidth && "w-full")}
          weekStartsOn={weekStartDay()}
          defaultMonth={shownDay}
          selected={shownDay}
          onSelect={pick}
          disabled={firstDay && { before: calendarDay(firstDay) }}
        />
      </PopoverContent>
    </Popover>
  );
}

/** The same day on the computer's own calendar, whatever zone it is a day of. */
function calendarDay({ year, month, day }: DateTime): Date {
  // Date counts months from 0, so December, 12 in luxon, is 11 here. Converting the moment instead
  // could shift the day: midnight in Berlin is still the evening before in New York.
  return new Date(year, month - 1, day);
}
