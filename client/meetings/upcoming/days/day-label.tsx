/*
 * Shows the day of the month beside its short weekday, or beside "Today" and a dot.
 */
import { DateTime } from "luxon";
import { useToday } from "@/client/core/ui/use-today";

interface DayLabelProps {
  readonly date: DateTime;
  /**
   * Decides what counts as today when given; otherwise the day comes from the hook, which is
   * called either way to keep the order of hooks the same.
   */
  readonly now?: DateTime;
}

/** "3 Today" or "4 Thu". */
export function DayLabel({ date, now }: DayLabelProps) {
  const today = useToday();
  const isToday = date.hasSame(now ?? DateTime.fromJSDate(today), "day");
  return (
    <time
      dateTime={date.toISODate() ?? undefined}
      className="flex h-12 w-22 shrink-0 items-center gap-1.5 whitespace-nowrap @max-lg:h-8 text-secondary-foreground text-sm"
    >
      <span className="font-semibold text-foreground text-lg tabular-nums">{date.toFormat("d")}</span>
      {isToday ? "Today" : date.toFormat("ccc")}
      {isToday && <span aria-hidden className="size-1.5 rounded-full bg-destructive" />}
    </time>
  );
}
