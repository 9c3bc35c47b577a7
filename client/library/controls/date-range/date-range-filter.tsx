import { useState } from "react";
import { useToday } from "@/client/core/ui/use-today";
import { Button } from "@/client/kit/buttons/button";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Calendar } from "@/client/kit/pickers/calendar";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import {
  type DateRange,
  dateRangePresets,
  formatDateRangeLabel,
  lastDaysRange,
  pickedDaysRange,
} from "./date-range";

interface DateRangeFilterProps extends DateRange {
  readonly onChange: (range: DateRange) => void;
  /** Adds a cross to the chip, which opens both ends. */
  readonly isClearable?: boolean;
  /** Such as "canvases-date-filter": its parts report as this, a hyphen and their own name. */
  readonly analyticsIdPrefix: string;
  readonly analyticsCategory?: string;
}

/** Narrows a list to a time: by a preset, or by days of a calendar. */
export function DateRangeFilter({
  from,
  to,
  onChange,
  isClearable = false,
  analyticsIdPrefix,
  analyticsCategory,
}: DateRangeFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  const today = useToday();
  const label = formatDateRangeLabel(from, to);
  const days = { from: from ? new Date(from) : undefined, to: to ? new Date(to) : undefined };
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        analyticsId={`${analyticsIdPrefix}-trigger`}
        analyticsCategory={analyticsCategory}
        render={
          <FilterTriggerButton
            label="Date"
            prefix="Date:"
            value={label}
            clearLabel="Clear date filter"
            onClear={isClearable && label ? () => onChange({}) : undefined}
            analyticsId={`${analyticsIdPrefix}-button`}
            analyticsCategory={analyticsCategory}
          />
        }
      />
      <PopoverContent align="start" className="flex w-auto p-0 max-sm:flex-col">
        <div className="flex flex-col gap-0.5 border-border p-2 max-sm:border-b sm:border-r">
          {dateRangePresets.map((preset) => (
            <Button
              key={preset.id}
              variant="ghost"
              size="compact"
              className="justify-start font-normal"
              analyticsId={`${analyticsIdPrefix}-preset-${preset.id}`}
              analyticsCategory={analyticsCategory}
              onClick={() => {
                onChange(lastDaysRange(preset.days));
                setIsOpen(false);
              }}
            >
              {preset.label}
            </Button>
          ))}
        </div>
        <Calendar
          mode="range"
          // One end alone would leave the calendar without a day to go on from.
          selected={{ from: days.from ?? days.to, to: days.to }}
          defaultMonth={days.to ?? days.from ?? today}
          endMonth={today}
          disabled={{ after: today }}
          onSelect={(range) => onChange(pickedDaysRange({ from: range?.from, to: range?.to }))}
        />
      </PopoverContent>
    </Popover>
  );
}
