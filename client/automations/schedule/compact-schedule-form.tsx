/*
 * Shows the schedule form for narrow places: date and time, then time zone, frequency and the
 * details of a custom rule. The state lives in useScheduleConfig, which gets the initial value and
 * the callback; the fields read the config from it and send partial updates back. A schedule that
 * carries a raw rule is shown as custom, with the rule's own block in place of the custom editor.
 * Props are those of ScheduleEditor, so either form can stand in for the other.
 */
import { useId } from "react";
import { Icon } from "@/client/kit/icons/icon";
import { TimezoneSelect } from "@/client/kit/pickers/timezone-select";
import { CustomScheduleEditor } from "./custom/custom-schedule-editor";
import { FormRow, FormRows } from "./fields/form-rows";
import { RawScheduleRuleBlock } from "./fields/raw-schedule-rule-block";
import { ScheduleDateSelect } from "./fields/schedule-date-select";
import { ScheduleFrequencySelect } from "./fields/schedule-frequency-select";
import { ScheduleTimeSelect } from "./fields/schedule-time-select";
import { DEFAULT_CUSTOM_CONFIG } from "./schedule";
import type { ScheduleEditorProps } from "./schedule-editor";
import { useScheduleConfig } from "./use-schedule-config";

const TIMEZONE_ID = "schedule-timezone";

/** Sets up when something runs, in a narrow column as popovers have it. */
export function CompactScheduleForm({
  initialValue,
  onChange,
  className,
  stopClickPropagation = false,
  frequency: fixedFrequency,
  use24h = true,
}: ScheduleEditorProps) {
  // Makes the ids of the date and frequency fields differ between forms on one page, so that a
  // label points to its own field.
  const id = useId();
  const { config, updateConfig, updateSchedule } = useScheduleConfig({
    initialValue,
    onChange,
    controlledFrequency: fixedFrequency,
  });
  // The custom settings may be absent from the config, for instance before anyone has chosen them.
  // The default is just for display here and isn't written back by rendering.
  const {
    startDate,
    startTime,
    timezone,
    frequency,
    customConfig = DEFAULT_CUSTOM_CONFIG,
    rawRRule,
  } = config;
  // Tested against undefined and not for truth, so even an empty rule counts as raw.
  const isRaw = rawRRule !== undefined;
  // A fixed frequency hides the choice, but the custom editor still appears if that frequency is
  // custom. Dates, times and zones go through updateConfig, whereas the frequency and custom
  // settings go through updateSchedule; keep new fields on the matching side.
  return (
    <FormRows className={className} stopClickPropagation={stopClickPropagation}>
      <FormRow label="Starts on" controlId={`${id}-start`} isTall>
        <ScheduleDateSelect
          id={`${id}-start`}
          fullWidth
          value={startDate}
          onChange={(day) => updateConfig({ startDate: day })}
          analyticsId="schedule-date-picker"
          icon={<Icon name="IconCalendar2" />}
        />
        <ScheduleTimeSelect
          value={startTime}
          onChange={(time) => updateConfig({ startTime: time })}
          use24h={use24h}
        />
      </FormRow>
      <FormRow label="Time zone" controlId={TIMEZONE_ID} isTall>
        <TimezoneSelect
          id={TIMEZONE_ID}
          width="full"
          value={timezone}
          onChange={(zone) => updateConfig({ timezone: zone })}
        />
      </FormRow>
      {!fixedFrequency && (
        <FormRow label="Frequency" controlId={`${id}-frequency`} isTall>
          <ScheduleFrequencySelect
            id={`${id}-frequency`}
            value={isRaw ? "custom" : frequency}
            onChange={(next) => updateSchedule({ frequency: next })}
            startDate={startDate}
          />
        </FormRow>
      )}
      {isRaw && <RawScheduleRuleBlock rule={rawRRule} startTime={startTime} use24h={use24h} />}
      {!isRaw && frequency === "custom" && (
        <CustomScheduleEditor
          value={customConfig}
          onChange={(next) => updateSchedule({ customConfig: next })}
          showTimeWindow
          use24h={use24h}
        />
      )}
    </FormRows>
  );
}
