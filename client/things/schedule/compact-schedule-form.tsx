/*
 * Lays out the schedule form as a single column of labelled rows and keeps no state itself.
 * `useScheduleForm` receives all props except the two for layout and returns one bundle of props
 * per field, which is spread onto the matching control. The stored rule and the custom editor are
 * drawn only when the hook returns something for them.
 */
import { Icon } from "@/client/kit/icons/icon";
import { TimezoneSelect } from "@/client/kit/pickers/timezone-select";
import { CustomScheduleEditor } from "@/client/things/schedule/custom/custom-schedule-editor";
import { FormProblem, FormRow, FormRows } from "@/client/things/schedule/fields/form-rows";
import { RawScheduleRuleBlock } from "@/client/things/schedule/fields/raw-schedule-rule-block";
import { ScheduleDateSelect } from "@/client/things/schedule/fields/schedule-date-select";
import { ScheduleFrequencySelect } from "@/client/things/schedule/fields/schedule-frequency-select";
import { ScheduleTimeSelect } from "@/client/things/schedule/fields/schedule-time-select";
import { type ScheduleEditorProps, useScheduleForm } from "./use-schedule-form";

/** Sets up when something runs, in a narrow column as popovers have it. */
export function CompactScheduleForm({ className, stopClickPropagation, ...options }: ScheduleEditorProps) {
  // The ids in these bundles also go to the rows as `controlId`, so they have to stay those of the
  // controls. The frequency row is left out when the caller passes a frequency, since there is
  // then nothing to choose.
  const { frequency, date, time, timezone, storedRule, custom, problem } = useScheduleForm(options);
  return (
    <FormRows className={className} stopClickPropagation={stopClickPropagation}>
      <FormRow label="Starts on" controlId={date.id} isTall>
        <ScheduleDateSelect {...date} fullWidth icon={<Icon name="IconCalendar2" />} />
        <ScheduleTimeSelect {...time} />
      </FormRow>
      <FormRow label="Time zone" controlId={timezone.id} isTall>
        <TimezoneSelect {...timezone} width="full" />
      </FormRow>
      {!options.frequency && (
        <FormRow label="Frequency" controlId={frequency.id} isTall>
          <ScheduleFrequencySelect {...frequency} />
        </FormRow>
      )}
      {storedRule && <RawScheduleRuleBlock {...storedRule} />}
      {custom && <CustomScheduleEditor {...custom} />}
      <FormProblem>{problem}</FormProblem>
    </FormRows>
  );
}
