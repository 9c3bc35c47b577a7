/*
 * Lets the reader choose the usage period, from presets or by picking days in a calendar. The
 * choice isn't kept here but in `useUsagePeriod`, which the chart and the member list read as
 * well, so a pick changes their queries at once and there is no button to apply it. `daysOfPeriod`
 * and `periodOfDays` translate between that period and the calendar's range. Only the popover's
 * open state is local.
 */
import { useState } from "react";
import { useToday } from "@/client/core/ui/use-today";
import { Button } from "@/client/kit/buttons/button";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Calendar } from "@/client/kit/pickers/calendar";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import { formatUsagePeriodLabel } from "./usage-formats";
import { daysOfPeriod, periodOfDays, periodOfPreset, usageDatePresets } from "./usage-period";
import { useUsagePeriod } from "./use-usage-period";

/** The service's own period, for which nothing stands in the address. */
const DEFAULT_LABEL = "Last 30 days";

/** Chooses the period of all that the page shows below it. */
export function UsageDateFilter() {
  const [isOpen, setIsOpen] = useState(false);
  const [period, setPeriod] = useUsagePeriod();
  // Days after it can't be picked, and the calendar doesn't go past its month.
  const today = useToday();
  // The calendar opens at the month of the range's end, else of its start, else at today's.
  const days = daysOfPeriod(period);
  // A period with only one end still gets a label, "From ..." or "Until ...". The default appears
  // when both ends are missing.
  const label = formatUsagePeriodLabel(period.period_start, period.period_end) ?? DEFAULT_LABEL;
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        analyticsId="usage-date-filter-trigger"
        render={
          <FilterTriggerButton
            label="Date"
            prefix="Date:"
            value={label}
            active={false}
            analyticsId="usage-date-filter-button"
          />
        }
      />
      {/* The chip stands at the page's edge and its width changes: from its start the days would move between two picks. */}
      <PopoverContent align="end" className="flex w-auto p-0">
        <div className="flex flex-col items-stretch gap-0.5 border-border border-r p-2">
          {usageDatePresets.map((preset) => (
            <Button
              key={preset.id}
              variant="ghost"
              size="compact"
              className="justify-start font-normal"
              analyticsId={`usage-date-filter-preset-${preset.id}`}
              onClick={() => {
                // A preset is complete with one click, so the popover closes. A pick in the
                // calendar leaves it open, because a range takes two.
                setPeriod(periodOfPreset(preset));
                setIsOpen(false);
              }}
            >
              {preset.label}
            </Button>
          ))}
        </div>
        <Calendar
          mode="range"
          selected={days}
          defaultMonth={days.to ?? days.from ?? today}
          disabled={{ after: today }}
          endMonth={today}
          onSelect={(range) => setPeriod(periodOfDays(range))}
        />
      </PopoverContent>
    </Popover>
  );
}
