import { DateTime } from "luxon";
import { useState } from "react";
import type { ScheduleTriggerWrite } from "@/api/types";
import { TimeInput } from "@/client/editor/menus/fields/dates/time-input";
import { Surface } from "@/client/editor/menus/surface";
import { Button } from "@/client/kit/buttons/button";
import { Calendar } from "@/client/kit/pickers/calendar";

const ONCE = "FREQ=DAILY;COUNT=1";

interface SchedulePanelProps {
  readonly value: ScheduleTriggerWrite | null;
  readonly onChange: (value: ScheduleTriggerWrite | null) => void;
}

/** Chooses the day and the time of the first run. How often it runs again stays as it was proposed. */
export function SchedulePanel({ value, onChange }: SchedulePanelProps) {
  const [nextHour] = useState(() => DateTime.now().plus({ hours: 1 }).startOf("hour"));
  const stored = DateTime.fromISO(value?.start_at ?? "", { zone: value?.timezone ?? "local" });
  const start = stored.isValid ? stored : nextHour;
  const write = (next: DateTime) =>
    onChange({
      ...value,
      type: "rrule",
      rrule_expression: value?.rrule_expression ?? ONCE,
      timezone: value?.timezone ?? next.zoneName,
      start_at: next.toISO(),
    });
  // A picked day is a day of the schedule's own zone.
  const pickDay = (day: Date) =>
    write(start.set({ year: day.getFullYear(), month: day.getMonth() + 1, day: day.getDate() }));
  const shownDay = new Date(start.year, start.month - 1, start.day);
  return (
    <Surface className="flex flex-col gap-2 p-3">
      <Calendar
        mode="single"
        required
        weekStartsOn={1}
        className="bg-transparent p-0"
        defaultMonth={shownDay}
        selected={value ? shownDay : undefined}
        onSelect={pickDay}
      />
      <TimeInput value={start} placeholder="Start time" onChange={write} className="w-full" />
      <Button
        variant="outline"
        size="compact"
        className="w-full"
        analyticsId="schedule-clear"
        analyticsCategory="schedule"
        onClick={(event) => {
          event.stopPropagation();
          onChange(null);
        }}
      >
        Clear
      </Button>
    </Surface>
  );
}
