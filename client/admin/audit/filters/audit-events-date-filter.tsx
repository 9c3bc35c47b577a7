/*
 * Offers the choice of a time range behind a chip. The chosen dates belong to the parent, and this
 * component keeps only whether its popover is open. While no range of its own is chosen, it
 * presents the default one, so the chip names dates even then.
 */
import { useState } from "react";
import { type DateRange, formatDateRangeLabel } from "@/client/kit/filters/date-range";
import { DATE_RANGE_PANEL_CLASSES, DateRangeChoices } from "@/client/kit/filters/date-range-choices";
import { FilterPopover } from "@/client/kit/filters/filter-popover";
import { isDefaultAuditDateRange } from "./default-date-range";

const ANALYTICS = { analyticsId: "audit-events-date-filter", analyticsCategory: "audit-log" };

interface AuditEventsDateFilterProps extends DateRange {
  /** Holds while nothing else is chosen. */
  readonly defaultRange: Required<DateRange>;
  /** Given an empty range when the filter is cleared. */
  readonly onChange: (range: DateRange) => void;
}

/** Narrows events to a time: by a preset, or by days of a calendar. */
export function AuditEventsDateFilter({ from, to, defaultRange, onChange }: AuditEventsDateFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Missing dates and dates equal to the default both count as not active. The chip then isn't
  // marked and gets no clear action.
  const isActive = !isDefaultAuditDateRange({ from, to }, defaultRange);
  // Goes to both the chip and the calendar, so the two agree. With neither date given and a
  // default of the last seven days, both show those seven days.
  const shown: DateRange = isActive ? { from, to } : defaultRange;
  return (
    <FilterPopover
      {...ANALYTICS}
      open={isOpen}
      onOpenChange={setIsOpen}
      className={DATE_RANGE_PANEL_CLASSES}
      chip={{
        label: "Date",
        prefix: "Date:",
        value: formatDateRangeLabel(shown),
        active: isActive,
        clearLabel: "Clear date filter",
        onClear: isActive ? () => onChange({}) : undefined,
      }}
    >
      <DateRangeChoices
        {...ANALYTICS}
        range={shown}
        onChange={(range, isComplete) => {
          // Passed on at once, even when the range isn't complete yet, so the parent must cope
          // with a range that is still being chosen.
          onChange(range);
          // An unfinished range keeps the popover open for the rest of the choice.
          if (isComplete) setIsOpen(false);
        }}
      />
    </FilterPopover>
  );
}
