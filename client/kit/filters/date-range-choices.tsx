import { useToday } from "@/client/core/ui/use-today";
import { Button } from "@/client/kit/buttons/button";
import { Calendar } from "@/client/kit/pickers/calendar";
import { type DateRange, dateRangePresets, lastDaysIsoRange, pickedDaysRange } from "./date-range";

/** The panel that holds the choices stands around them as wide as they are. */
export const DATE_RANGE_PANEL_CLASSES = "flex w-auto max-sm:flex-col";

interface DateRangeChoicesProps {
  readonly range: DateRange;
  /** A preset is all that somebody wanted: it closes the panel. Days of the calendar are picked one after the other. */
  readonly onChange: (range: DateRange, isComplete: boolean) => void;
  /** The beginning of the presets' analytics ids. */
  readonly analyticsId: string;
  readonly analyticsCategory: string;
}

/** The last days, or days of a calendar up to today. */
export function DateRangeChoices({ range, onChange, analyticsId, analyticsCategory }: DateRangeChoicesProps) {
  const today = useToday();
  const [from, to] = [range.from, range.to].map((text) => (text ? new Date(text) : undefined));
  return (
    <>
      <div className="flex flex-col gap-0.5 border-border p-2 max-sm:border-b sm:border-r">
        {dateRangePresets.map((preset) => (
          <Button
            key={preset.id}
            variant="ghost"
            size="compact"
            className="justify-start font-normal"
            analyticsId={`${analyticsId}-preset-${preset.id}`}
            analyticsCategory={analyticsCategory}
            onClick={() => onChange(lastDaysIsoRange(preset.days), true)}
          >
            {preset.label}
          </Button>
        ))}
      </div>
      <Calendar
        mode="range"
        resetOnSelect
        selected={{ from, to }}
        onSelect={(picked) => onChange(pickedDaysRange(picked?.from, picked?.to), false)}
        defaultMonth={to ?? from}
        disabled={{ after: today }}
      />
    </>
  );
}
