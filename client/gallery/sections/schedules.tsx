/*
 * Shows the schedule editor in its two settings, inline and in a popover, each with and without a
 * starting rule. Every example keeps the latest schedule in its own state and puts it into words
 * with describeSchedule, so an edit can be checked against its description.
 */
import { useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { describeSchedule } from "@/client/things/schedule/describe-schedule";
import { ScheduleEditor } from "@/client/things/schedule/schedule-editor";
import type { StoredSchedule } from "@/client/things/schedule/schedule-trigger";
import { ScheduleTriggerPopover } from "@/client/things/schedule/schedule-trigger-popover";

/**
 * The offset agrees with the timezone, as Madrid is one hour ahead of UTC in January. The day is a
 * Monday, so 09:00 is also the first hour that the office rule names.
 */
const START = { timezone: "Europe/Madrid", start_at: "2027-01-04T09:00:00.000+01:00" };
/**
 * Five weekdays with five hours each make 25 runs a week.
 */
const OFFICE_HOURS = "FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR;BYHOUR=9,11,13,15,17;BYMINUTE=0";

function Schedules() {
  return (
    <>
      <Specimen title="In a dialog" className="items-start gap-8">
        <EditedSchedule />
        <EditedSchedule rule={OFFICE_HOURS} />
      </Specimen>
      <Specimen title="A rule that it can't say">
        <EditedSchedule rule="FREQ=MONTHLY;BYDAY=-1FR" />
      </Specimen>
      <Specimen title="In a popover">
        <PopoverSchedule />
        <PopoverSchedule rule={OFFICE_HOURS} />
      </Specimen>
    </>
  );
}

interface InitialSchedule {
  readonly rule?: string;
}

/**
 * The rule goes only to the editor. The state starts out undefined, so the line below stays empty
 * until the editor first reports a schedule through onChange.
 */
function EditedSchedule({ rule }: InitialSchedule) {
  const [schedule, setSchedule] = useState<StoredSchedule>();
  return (
    <div className="w-134">
      <ScheduleEditor
        initialValue={rule ? { rrule_expression: rule, ...START } : null}
        onChange={setSchedule}
      />
      <output className="text-secondary-foreground">{schedule && describeSchedule(schedule)}</output>
    </div>
  );
}

/**
 * Here the state starts from the rule, because the button needs a text before the popover has ever
 * been opened. The popover gets the same state back as its value.
 */
function PopoverSchedule({ rule }: InitialSchedule) {
  const [isOpen, setIsOpen] = useState(false);
  const [schedule, setSchedule] = useState<StoredSchedule | undefined>(
    rule ? { rrule_expression: rule, ...START } : undefined,
  );
  return (
    <ScheduleTriggerPopover
      open={isOpen}
      onOpenChange={setIsOpen}
      value={schedule}
      onScheduleChange={setSchedule}
    >
      <Button variant="outline" size="xs">
        {schedule ? describeSchedule(schedule) : "Add Schedule"}
      </Button>
    </ScheduleTriggerPopover>
  );
}

export default { title: "Schedules", view: Schedules };
