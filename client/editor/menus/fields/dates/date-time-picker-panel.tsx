import { DateTime } from "luxon";
import { useState } from "react";
import { Surface } from "@/client/editor/menus/surface";
import type { DateTimeFieldAttributes } from "@/client/editor/schema/action-items/field-nodes";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { Label } from "@/client/kit/forms/label";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { Calendar } from "@/client/kit/pickers/calendar";
import { frequenciesFrom, frequencyOf, likeBefore, ruleOnDay } from "./frequencies";
import {
  endAt,
  moveToDay,
  type PickedDates,
  readDates,
  startAt,
  withAllDay,
  writeDates,
} from "./picked-dates";
import { TimeInput } from "./time-input";

export interface DateTimePickerPanelProps {
  readonly field: DateTimeFieldAttributes;
  /** Takes the rule only when it has changed. */
  readonly onSelect: (start: string, end: string, recur?: string | null) => void;
}

/** Chooses when something takes place, for how long and how often. */
export function DateTimePickerPanel({ field, onSelect }: DateTimePickerPanelProps) {
  const { allowTime, recur, recurMappedAttr, isRangeSelectionMode } = field;
  const { dates, keep } = usePickedDates(field);
  const { start, end, isAllDay } = dates;
  const [rangeStart, setRangeStart] = useState<DateTime>();

  const write = (next: PickedDates, rule = recurMappedAttr ? ruleOnDay(recur, start, next.start) : recur) => {
    const [startText, endText] = writeDates(next);
    keep({ dates: next, startText, endText });
    if (rule === recur) onSelect(startText, endText);
    else onSelect(startText, endText, rule);
  };
  const pickRangeDay = (day: DateTime) => {
    const [from = day, to = day] = [rangeStart ?? day, day].sort((one, other) => +one - +other);
    setRangeStart(rangeStart ? undefined : day);
    write({ start: from, end: to, isAllDay });
  };

  const month = { defaultMonth: start.toJSDate(), weekStartsOn: 1 } as const;
  return (
    <Surface className="flex flex-wrap overflow-hidden">
      {isAllDay && isRangeSelectionMode ? (
        <Calendar
          mode="range"
          {...month}
          className="bg-transparent"
          selected={{ from: start.toJSDate(), to: end.toJSDate() }}
          onSelect={(_, day) => pickRangeDay(DateTime.fromJSDate(day))}
        />
      ) : (
        <Calendar
          mode="single"
          required
          {...month}
          className="bg-transparent"
          selected={field.startDateTime ? start.toJSDate() : undefined}
          onSelect={(day) => write(moveToDay(dates, DateTime.fromJSDate(day)))}
        />
      )}
      {allowTime && (
        <div className="flex w-44 flex-col gap-3 border-border border-l p-3">
          <Label className="flex items-center gap-2 font-normal text-sm">
            <Checkbox
              checked={isAllDay}
              analyticsId="datepicker-all-day-checkbox"
              onCheckedChange={(checked) => write(withAllDay(dates, checked))}
            />
            All day
          </Label>
          {!isAllDay && (
            <>
              <TimeInput
                value={start}
                placeholder="Start time"
                onChange={(time) => write(startAt(dates, time))}
              />
              <TimeInput value={end} placeholder="End time" onChange={(time) => write(endAt(dates, time))} />
            </>
          )}
          {recurMappedAttr && (
            <FrequencySelect start={start} rule={recur} onChange={(rule) => write(dates, rule)} />
          )}
        </div>
      )}
    </Surface>
  );
}

interface OwnDates {
  readonly dates: PickedDates;
  readonly startText: string;
  readonly endText: string;
}

/** The field's dates. The times of what was made a whole day here are remembered, until somebody else changes it. */
function usePickedDates(field: DateTimeFieldAttributes) {
  const [opened] = useState(() => DateTime.now().set({ second: 0, millisecond: 0 }));
  const [own, keep] = useState<OwnDates>();
  const isOwn = own?.startText === field.startDateTime && own.endText === field.endDateTime;
  return { dates: isOwn ? own.dates : readDates(field, opened), keep };
}

interface FrequencySelectProps {
  readonly start: DateTime;
  readonly rule: string | null;
  readonly onChange: (rule: string | null) => void;
}

function FrequencySelect({ start, rule, onChange }: FrequencySelectProps) {
  const choices = frequenciesFrom(start);
  const current = frequencyOf(rule, start);
  // A rule that can't be chosen here stays until another one is.
  const offered = choices.some(({ value }) => value === current.value) ? choices : [current, ...choices];
  return (
    <Select
      items={offered}
      value={current.value}
      onValueChange={(value) => {
        const choice = offered.find((each) => each.value === value);
        if (choice) onChange(choice === current ? rule : likeBefore(choice.rule, rule));
      }}
    >
      <SelectTrigger
        aria-label="How often"
        analyticsId="datepicker-recurrence"
        analyticsCategory="datepicker"
        className="w-full"
      >
        <SelectValue placeholder="Does not repeat" />
      </SelectTrigger>
      <SelectContent>
        {offered.map(({ value, label }) => (
          <SelectItem key={value} value={value}>
            {label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
