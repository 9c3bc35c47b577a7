import type { ReactNode } from "react";

interface CalendarEventFieldProps {
  readonly label: string;
  readonly value: ReactNode;
}

/** One fact about a calendar event under its name. */
export function CalendarEventField({ label, value }: CalendarEventFieldProps) {
  return (
    <section aria-label={label} className="flex flex-col gap-0.5">
      <h3 className="text-muted-foreground text-xs">{label}</h3>
      <div className="min-w-0 text-sm">{value}</div>
    </section>
  );
}
