/*
 * Lays out the schedule form as rows and keeps no schedule state itself. useScheduleForm takes the
 * options and returns one bundle of props per control, which the rows spread into their controls,
 * so each change goes back through the hook. The bundles also decide which rows appear: the stored
 * rule and the custom settings are drawn when the hook hands them over, and the problem text
 * closes the form.
 */
import { useId } from "react";
import { Switch } from "@/client/kit/forms/switch";
import { TimezoneSelect } from "@/client/kit/pickers/timezone-select";
import { CustomScheduleEditor } from "@/client/things/schedule/custom/custom-schedule-editor";
import { FormProblem, FormRow, FormRows } from "@/client/things/schedule/fields/form-rows";
import { RawScheduleRuleBlock } from "@/client/things/schedule/fields/raw-schedule-rule-block";
import { ScheduleDateSelect } from "@/client/things/schedule/fields/schedule-date-select";
import { ScheduleFrequencySelect } from "@/client/things/schedule/fields/schedule-frequency-select";
import { ScheduleTimeSelect } from "@/client/things/schedule/fields/schedule-time-select";
import { type ScheduleEditorProps, useScheduleForm } from "./use-schedule-form";

/** Sets up when something runs, in rows as dialogs have them. */
export function ScheduleEditor({ className, stopClickPropagation, ...options }: ScheduleEditorProps) {
  // The switch has no bundle of its own from the hook, so its id is made here to tie the row's
  // label to it.
  const weekdaysId = useId();
  // options.frequency is what the caller fixed: it hides the frequency row, and "once" turns
  // "Start on" into "Run at". frequency.value is the present choice. The weekdays switch is no
  // setting of its own but flips that value between "daily" and "weekdays", so it disappears as
  // soon as another frequency is chosen.
  const { frequency, date, time, timezone, storedRule, custom, problem } = useScheduleForm(options);
  return (
    <FormRows className={className} stopClickPropagation={stopClickPropagation}>
      {!options.frequency && (
        <FormRow label="Frequency" controlId={frequency.id}>
          <ScheduleFrequencySelect {...frequency} fullWidth={false} />
        </FormRow>
      )}
      {storedRule && <RawScheduleRuleBlock {...storedRule} className="@md:py-3" />}
      <FormRow label={options.frequency === "once" ? "Run at" : "Start on"} controlId={date.id}>
        <ScheduleDateSelect {...date} align="end" />
        <ScheduleTimeSelect {...time} />
      </FormRow>
      <FormRow label="Timezone" controlId={timezone.id}>
        <TimezoneSelect {...timezone} />
      </FormRow>
      {(frequency.value === "daily" || frequency.value === "weekdays") && (
        <FormRow label="Weekdays only" note="(Mon-Fri)" controlId={weekdaysId}>
          <Switch
            id={weekdaysId}
            checked={frequency.value === "weekdays"}
            onCheckedChange={(isOn) => frequency.onChange(isOn ? "weekdays" : "daily")}
            analyticsId="schedule-weekdays-toggle"
            analyticsCategory="schedule"
          />
        </FormRow>
      )}
      {custom && <CustomScheduleEditor {...custom} />}
      <FormProblem>{problem}</FormProblem>
    </FormRows>
  );
}
