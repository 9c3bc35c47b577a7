/*
 * Shows the chosen range as a chip and opens a panel in which to pick another. The range belongs
 * to the parent: it comes in as a prop and goes back through onRangeChange, so only whether the
 * panel is open is kept here.
 */
import { useState } from "react";
import { type DateRange, formatDateRangeLabel } from "@/client/kit/filters/date-range";
import { DATE_RANGE_PANEL_CLASSES, DateRangeChoices } from "@/client/kit/filters/date-range-choices";
import { FilterPopover } from "@/client/kit/filters/filter-popover";

const ANALYTICS = { analyticsId: "runs-date-filter", analyticsCategory: "agent-detail" };

interface RunsDateFilterProps {
  readonly range: DateRange;
  readonly onRangeChange: (range: DateRange) => void;
}

/** Narrows the runs to some days, which the chip names. */
export function RunsDateFilter({ range, onRangeChange }: RunsDateFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <FilterPopover
      {...ANALYTICS}
      open={isOpen}
      onOpenChange={setIsOpen}
      className={DATE_RANGE_PANEL_CLASSES}
      chip={{ label: "Date", prefix: "Date:", value: formatDateRangeLabel(range) }}
    >
      <DateRangeChoices
        {...ANALYTICS}
        range={range}
        onChange={(next, isComplete) => {
          // An unfinished choice is passed on too; the panel stays open until one is complete.
          onRangeChange(next);
          if (isComplete) setIsOpen(false);
        }}
      />
    </FilterPopover>
  );
}
