/*
 * Draws the panel in which a date field gets its days, times and repetition. Each control works
 * out the next dates or recurrence from the present ones and hands them to one write function,
 * which turns them into text, remembers both forms and passes the text to the owner. When the
 * field comes back with that same text, the remembered values are shown; with other text they are
 * read afresh. The remembered text must therefore be exactly what was passed on.
 */
import { DateTime } from "luxon";
import { useState } from "react";
import { Surface } from "@/client/editor/menus/surface";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { Label } from "@/client/kit/forms/label";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { Calendar } from "@/client/kit/pickers/calendar";
import { CustomScheduleEditor } from "@/client/things/schedule/custom/custom-schedule-editor";
import { FormProblem } from "@/client/things/schedule/fields/form-rows";
import type { ScheduleConfig } from "@/client/things/schedule/schedule";
import { endProblem } from "@/client/things/schedule/schedule-problem";
import type { DateTimeFieldAttributes } from "@/shared/document/schema/action-items/field-nodes";
import {
  type Frequency,
  frequencyChoices,
  frequencyOf,
  readRecurrence,
  withFrequency,
  writeRecurrence,
} from "./frequencies";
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

interface DateTimePickerPanelProps {
  readonly field: DateTimeFieldAttributes;
  /** Takes the rule only when it has changed. */
  readonly onSelect: (start: string, end: string, recur?: string | null) => void;
}

/** Chooses when something takes place, for how long and how often. */
export function DateTimePickerPanel({ field, onSelect }: DateTimePickerPanelProps) {
  const { allowTime, recur, recurMappedAttr, isRangeSelectionMode } = field;
  const { dates, keep } = usePickedDates(field);
  const { start, end, isAllDay } = dates;
  // The first day clicked of a range; undefined while no range is half picked.
  const [rangeStart, setRangeStart] = useState<DateTime>();

  const { recurrence, keepRecurrence } = useRecurrence(recur, start);
  // A null recurrence means that the event stops repeating. It gets through because the default
  // stands in only for undefined.
  const write = (next: PickedDates, repeated = recurrence) => {
    const [startText, endText] = writeDates(next);
    keep({ dates: next, startText, endText });
    // The rule follows the start: a weekly one on Mondays becomes one on Tuesdays when the event
    // moves to a Tuesday.
    const moved = repeated && { ...repeated, startDate: next.start };
    // A custom schedule with an end problem leaves the field's rule alone, while the dates are
    // still passed on.
    const isSaved = recurMappedAttr && !endProblemOf(moved);
    const rule = isSaved ? writeRecurrence(moved, recur) : recur;
    // Kept with the rule that the field will hold, which is the old one if this setup wasn't
    // saved. So an unfinished schedule stays on screen.
    keepRecurrence({ recurrence: moved, rule });
    // For an equal meaning writeRecurrence gives back the text it was given, so comparing the
    // texts is enough.
    if (rule === recur) onSelect(startText, endText);
    else onSelect(startText, endText, rule);
  };
  const pickRangeDay = (day: DateTime) => {
    // Clicking the 12th and then the 8th gives 8 to 12; a first click gives a range of that one
    // day.
    const [from = day, to = day] = [rangeStart ?? day, day].sort((one, other) => +one - +other);
    // The second click ends the range, so a third begins a new one.
    setRangeStart(rangeStart ? undefined : day);
    write({ start: from, end: to, isAllDay });
  };

  const month = { defaultMonth: start.toJSDate(), weekStartsOn: 1 } as const;
  return (
    <Surface className="flex max-w-92 flex-wrap overflow-hidden">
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
            <FrequencySelect value={recurrence} start={start} onChange={(next) => write(dates, next)} />
          )}
        </div>
      )}
      {allowTime && recurMappedAttr && recurrence?.customConfig && frequencyOf(recurrence) === "custom" && (
        <div className="flex flex-col gap-3 border-border border-t p-3">
          <CustomScheduleEditor
            value={recurrence.customConfig}
            onChange={(customConfig) => write(dates, { ...recurrence, customConfig })}
          />
          <FormProblem>{endProblemOf(recurrence)}</FormProblem>
        </div>
      )}
    </Surface>
  );
}

/** Why the series isn't written as it is set up. */
function endProblemOf(recurrence: ScheduleConfig | null): string | undefined {
  if (!recurrence?.customConfig || frequencyOf(recurrence) !== "custom") return undefined;
  // The start date counts too, so write checks again with the new one after a move.
  return endProblem(recurrence.customConfig, recurrence.startDate);
}

interface OwnDates {
  readonly dates: PickedDates;
  readonly startText: string;
  readonly endText: string;
}

/** The field's dates. The times of what was made a whole day here are remembered, until somebody else changes it. */
function usePickedDates(field: DateTimeFieldAttributes) {
  // Taken once for as long as the panel is mounted: otherwise the start proposed for an empty
  // field would move on with the clock at each redraw.
  const [opened] = useState(() => DateTime.now().set({ second: 0, millisecond: 0 }));
  const [own, keep] = useState<OwnDates>();
  // Before the first write own is undefined, which equals neither a text nor null, so the field is
  // read. An event from 14:00 to 15:00 made a whole day is stored as "2027-01-05" alone, yet
  // unticking brings back 14:00. Read from that text it would start at midnight, which withAllDay
  // turns into 09:00.
  const isOwn = own?.startText === field.startDateTime && own.endText === field.endDateTime;
  return { dates: isOwn ? own.dates : readDates(field, opened), keep };
}

/** The choice of how often an event happens. It is remembered as it was made: its rule may have a simpler name. */
function useRecurrence(rule: string | null, start: DateTime) {
  const [own, keepRecurrence] = useState<{ recurrence: ScheduleConfig | null; rule: string | null }>();
  // Asks for own and not for its recurrence, because a remembered null is a choice as well.
  const recurrence = own && own.rule === rule ? own.recurrence : readRecurrence(rule, start);
  return { recurrence, keepRecurrence };
}

interface FrequencySelectProps {
  readonly value: ScheduleConfig | null;
  readonly start: DateTime;
  readonly onChange: (recurrence: ScheduleConfig | null) => void;
}

function FrequencySelect({ value, start, onChange }: FrequencySelectProps) {
  const frequency = frequencyOf(value);
  const choices = frequencyChoices(value, start);
  // Choosing the present frequency again does nothing: for "custom" it would replace the schedule
  // with the default one.
  const choose = (next: Frequency | null) =>
    next && next !== frequency && onChange(withFrequency(value, next, start));
  return (
    <Select<Frequency> items={choices} value={frequency} onValueChange={choose}>
      <SelectTrigger
        aria-label="How often"
        analyticsId="datepicker-recurrence"
        analyticsCategory="datepicker"
        className="w-full"
      >
        <SelectValue placeholder="Does not repeat" />
      </SelectTrigger>
      <SelectContent>
        {choices.map((choice) => (
          <SelectItem key={choice.value} value={choice.value}>
            {choice.label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
