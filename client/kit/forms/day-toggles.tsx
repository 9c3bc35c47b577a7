import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";

const DAYS = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"] as const;
const MONDAY = 1;

interface DayTogglesProps {
  /** The chosen days, Sunday being 0. */
  readonly value: readonly number[];
  /** Hears of the days from Sunday on, whatever day the week begins with. */
  readonly onChange: (days: number[]) => void;
  /** The day that stands first. */
  readonly weekStartDay?: number;
  readonly disabled?: boolean;
  readonly className?: string;
  readonly "aria-label"?: string;
  readonly "aria-labelledby"?: string;
  /** Each day reports as this, a hyphen and its name: "schedule-day-mon". */
  readonly analyticsIdPrefix: string;
  readonly analyticsCategory?: string;
}

/** The days of the week, of which any can be chosen. */
export function DayToggles({
  value,
  onChange,
  weekStartDay = MONDAY,
  disabled = false,
  className,
  analyticsIdPrefix,
  analyticsCategory,
  ...labels
}: DayTogglesProps) {
  const toggle = (day: number) => {
    const days = value.includes(day) ? value.filter((other) => other !== day) : [...value, day];
    onChange(days.toSorted((one, other) => one - other));
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's look and role.
    <div role="group" {...labels} className={cn("flex flex-wrap gap-1", className)}>
      {DAYS.map((_, place) => {
        const day = (place + weekStartDay) % DAYS.length;
        const name = DAYS[day] ?? "";
        const isChosen = value.includes(day);
        return (
          <Button
            key={name}
            type="button"
            variant="ghost"
            size="compact"
            aria-pressed={isChosen}
            disabled={disabled}
            analyticsId={`${analyticsIdPrefix}-${name.toLowerCase()}`}
            analyticsCategory={analyticsCategory}
            onClick={() => toggle(day)}
            className={cn(
              "w-10 px-0 text-xs",
              isChosen ? "bg-main-100 text-link hover:bg-main-200" : "font-normal text-secondary-foreground",
            )}
          >
            {name}
          </Button>
        );
      })}
    </div>
  );
}
