import { useState } from "react";
import { useToday } from "@/client/core/ui/use-today";
import { Button } from "@/client/kit/buttons/button";
import { Calendar } from "@/client/kit/pickers/calendar";
import {
  type AuditDateRange,
  auditDateRangePresets,
  formatAuditDateRangeLabel,
  isDefaultAuditDateRange,
  lastDaysIsoRange,
  pickedDaysRange,
} from "./date-range";
import { FilterPopover } from "./filter-popover";

const ID = "audit-events-date-filter";

interface AuditEventsDateFilterProps extends AuditDateRange {
  /** Holds while nothing else is chosen. */
  readonly defaultRange: Required<AuditDateRange>;
  /** Given an empty range when the filter is cleared. */
  readonly onChange: (range: AuditDateRange) => void;
}

/** Narrows events to a time: by a preset, or by days of a calendar. */
export function AuditEventsDateFilter({ from, to, defaultRange, onChange }: AuditEventsDateFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  const today = useToday();
  const isActive = !isDefaultAuditDateRange({ from, to }, defaultRange);
  const shown: AuditDateRange = isActive ? { from, to } : defaultRange;
  const days = { from: shown.from ? new Date(shown.from) : undefined, to: shown.to && new Date(shown.to) };
  return (
    <FilterPopover
      analyticsId={ID}
      open={isOpen}
      onOpenChange={setIsOpen}
      className="flex w-auto max-sm:flex-col"
      chip={{
        label: "Date",
        prefix: "Date:",
        value: formatAuditDateRangeLabel(shown),
        active: isActive,
        clearLabel: "Clear date filter",
        onClear: isActive ? () => onChange({}) : undefined,
      }}
    >
      <div className="flex flex-col gap-0.5 border-border p-2 max-sm:border-b sm:border-r">
        {auditDateRangePresets.map((preset) => (
          <Button
            key={preset.id}
            variant="ghost"
            size="compact"
            className="justify-start font-normal"
            analyticsId={`${ID}-preset-${preset.id}`}
            analyticsCategory="audit-log"
            onClick={() => {
              onChange(lastDaysIsoRange(preset.days));
              setIsOpen(false);
            }}
          >
            {preset.label}
          </Button>
        ))}
      </div>
      <Calendar
        mode="range"
        resetOnSelect
        selected={{ from: days.from, to: days.to || undefined }}
        onSelect={(range) => onChange(pickedDaysRange(range?.from, range?.to))}
        defaultMonth={days.to || days.from}
        disabled={{ after: today }}
      />
    </FilterPopover>
  );
}
