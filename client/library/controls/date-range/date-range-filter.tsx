import { useState } from "react";
import { type DateRange, dateRangeValue, formatDateRangeLabel } from "@/client/kit/filters/date-range";
import { DATE_RANGE_PANEL_CLASSES, DateRangeChoices } from "@/client/kit/filters/date-range-choices";
import { FilterPopover } from "@/client/kit/filters/filter-popover";

interface DateRangeFilterProps extends DateRange {
  readonly onChange: (range: DateRange) => void;
  /** Has the chip say the days, also of a range that a preset gives. */
  readonly showsDays?: boolean;
  /** Such as "folder-date-filter": its parts report as this, a hyphen and their own name. */
  readonly analyticsIdPrefix: string;
  readonly analyticsCategory: string;
}

/** Narrows a list to a time: by a preset, or by days of a calendar. */
export function DateRangeFilter({
  from,
  to,
  onChange,
  showsDays = false,
  analyticsIdPrefix,
  analyticsCategory,
}: DateRangeFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  const value = (showsDays ? formatDateRangeLabel : dateRangeValue)({ from, to });
  return (
    <FilterPopover
      analyticsId={analyticsIdPrefix}
      analyticsCategory={analyticsCategory}
      open={isOpen}
      onOpenChange={setIsOpen}
      className={DATE_RANGE_PANEL_CLASSES}
      chip={{ label: "Date", prefix: "Date:", value }}
    >
      <DateRangeChoices
        range={{ from, to }}
        onChange={(range, isComplete) => {
          onChange(range);
          if (isComplete) setIsOpen(false);
        }}
        analyticsId={analyticsIdPrefix}
        analyticsCategory={analyticsCategory}
      />
    </FilterPopover>
  );
}
