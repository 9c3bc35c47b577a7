/*
 * Shows the schedule form for wide places, with the frequency first and the start after it, and
 * defines the props that the compact form shares. useScheduleConfig holds the schedule and tells
 * the parent about it; the rows display its config and send partial updates back. Which rows
 * appear depends on the frequency, on whether the caller has fixed it, and on whether the schedule
 * carries a raw rule. With a raw rule, the rule's block replaces the rows that would edit the
 * frequency's details.
 */
import { useId } from "react";
import { Switch } from "@/client/kit/forms/switch";
import { TimezoneSelect } from "@/client/kit/pickers/timezone-select";
import { CustomScheduleEditor } from "./custom/custom-schedule-editor";
import { FormRow, FormRows } from "./fields/form-rows";
import { RawScheduleRuleBlock } from "./fields/raw-schedule-rule-block";
import { ScheduleDateSelect } from "./fields/schedule-date-select";
import { ScheduleFrequencySelect } from "./fields/schedule-frequency-select";
import { ScheduleTimeSelect } from "./fields/schedule-time-select";
import { DEFAULT_CUSTOM_CONFIG, type ScheduleFrequency } from "./schedule";
import type { StoredSchedule } from "./schedule-trigger";
import { useScheduleConfig } from "./use-schedule-config";

const TIMEZONE_ID = "schedule-timezone";

/**
 * Shared with CompactScheduleForm, so a new prop has to be handled in both. Apart from the
 * callback everything may be left out, and both forms use the same defaults.
 */
export interface ScheduleEditorProps {
  /** What the form begins with. Later ones are not heeded. */
  readonly initialValue?: StoredSchedule | null | undefined;
  /** Hears of the schedule at once and after every change. One that nobody has changed comes back to the letter. */
  readonly onChange: (schedule: StoredSchedule) => void;
  /**
   * Goes on the element around all the rows.
   */
  readonly className?: string;
  /** Keeps clicks from what stands around the form. */
  readonly stopClickPropagation?: boolean;
  /** A frequency that isn't the user's to choose. */
  readonly frequency?: ScheduleFrequency | undefined;
  /**
   * On unless it is turned off. It reaches the time field, the raw rule's block and the custom
   * editor alike, so that one form doesn't mix two ways of writing times.
   */
  readonly use24h?: boolean;
}

/** Sets up when something runs, in rows as dialogs have them. */
export function ScheduleEditor({
  initialValue,
  onChange,
  className,
  stopClickPropagation = false,
  frequency: fixedFrequency,
  use24h = true,
}: ScheduleEditorProps) {
  const id = useId();
  // The fixed frequency is handed to the hook as well as used below: hiding the row alone would
  // not make the schedule follow it.
  const { config, updateConfig, updateSchedule } = useScheduleConfig({
    initialValue,
    onChange,
    controlledFrequency: fixedFrequency,
  });
  // Falls back to the default custom settings so that the custom editor has a value to show as
  // soon as the frequency becomes custom.
  const {
    startDate,
    startTime,
    timezone,
    frequency,
    customConfig = DEFAULT_CUSTOM_CONFIG,
    rawRRule,
  } = config;
  // A raw rule wins over the frequency beside it: the select then reads custom, and both the
  // weekday switch and the custom editor stay away.
  const isRaw = rawRRule !== undefined;
  // The weekday switch is a second way to set the frequency, not a setting of its own. With daily
  // chosen it is off; turning it on makes the frequency weekdays, which the select above then
  // shows too. For any other frequency, such as custom, the row is absent. The start row is called
  // “Run at” just where the caller has fixed the frequency to once, since nothing repeats then.
  return (
    <FormRows className={className} stopClickPropagation={stopClickPropagation}>
      {!fixedFrequency && (
        <FormRow label="Frequency" controlId={`${id}-frequency`}>
          <ScheduleFrequencySelect
            id={`${id}-frequency`}
            fullWidth={false}
            value={isRaw ? "custom" : frequency}
            onChange={(next) => updateSchedule({ frequency: next })}
            startDate={startDate}
          />
        </FormRow>
      )}
      {isRaw && (
        <RawScheduleRuleBlock rule={rawRRule} startTime={startTime} use24h={use24h} className="@md:py-3" />
      )}
      <FormRow label={fixedFrequency === "once" ? "Run at" : "Start on"} controlId={`${id}-start`}>
        <ScheduleDateSelect
          id={`${id}-start`}
          align="end"
          value={startDate}
          onChange={(day) => updateConfig({ startDate: day })}
          analyticsId="schedule-date-picker"
        />
        <ScheduleTimeSelect
          value={startTime}
          onChange={(time) => updateConfig({ startTime: time })}
          use24h={use24h}
        />
      </FormRow>
      <FormRow label="Timezone" controlId={TIMEZONE_ID}>
        <TimezoneSelect
          id={TIMEZONE_ID}
          value={timezone}
          onChange={(zone) => updateConfig({ timezone: zone })}
        />
      </FormRow>
      {!isRaw && (frequency === "daily" || frequency === "weekdays") && (
        <FormRow label="Weekdays only" note="(Mon-Fri)" controlId={`${id}-weekdays`}>
          <Switch
            id={`${id}-weekdays`}
            checked={frequency === "weekdays"}
            onCheckedChange={(isOn) => updateSchedule({ frequency: isOn ? "weekdays" : "daily" })}
            analyticsId="schedule-weekdays-toggle"
            analyticsCategory="schedule"
          />
        </FormRow>
      )}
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
