/*
 * Lets the user choose one day in a calendar popover. The day isn't kept here: it goes up through
 * `onChange` and comes back as `date`.
 */
import { DateTime } from "luxon";
import { useState } from "react";
import { FilterPopover } from "@/client/kit/filters/filter-popover";
import { Calendar } from "@/client/kit/pickers/calendar";
import { weekStartDay } from "@/client/things/schedule/schedule";

interface MeetingsDateFilterProps {
  readonly date: DateTime | undefined;
  /** Hears of the beginning of the picked day, or of nothing when the day is picked again. */
  readonly onChange: (day: string | undefined) => void;
}

/** Narrows the notes to one day. */
export function MeetingsDateFilter({ date, onChange }: MeetingsDateFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  // `date` may carry a time, so it is cut to local midnight before the calendar gets it.
  const day = date?.startOf("day").toJSDate();
  const pick = (picked: Date | undefined) => {
    // In a browser at UTC+2, 5 March goes up as 2026-03-04T22:00:00.000Z.
    onChange(picked && (DateTime.fromJSDate(picked).startOf("day").toUTC().toISO() ?? undefined));
    // Letting go of a day leaves the calendar open, so another can be picked at once.
    if (picked) setIsOpen(false);
  };
  return (
    <FilterPopover
      analyticsId="meetings-date-filter"
      analyticsCategory="meetings-page"
      open={isOpen}
      onOpenChange={setIsOpen}
      className="w-fit"
      chip={{ label: "Date", prefix: "Date:", value: date?.setLocale("en-US").toFormat("LLL d") }}
    >
      <Calendar
        mode="single"
        autoFocus
        weekStartsOn={weekStartDay()}
        defaultMonth={day}
        selected={day}
        onSelect={pick}
      />
    </FilterPopover>
  );
}
