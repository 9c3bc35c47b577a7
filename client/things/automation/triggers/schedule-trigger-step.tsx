/*
 * Edits one recurring schedule and saves it within the full list of the automation's triggers.
 * ScheduleEditor reports each change into local state, and the footer can submit as long as that
 * state holds a schedule. The editor closes after a successful save and stays open with a message
 * after a failed one.
 */
import { useState } from "react";
import type { ScheduleTrigger } from "@/api/types";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { TriggerStepFooter } from "@/client/things/automation/trigger-step-footer";
import type { TriggerWriteStepProps } from "@/client/things/automation/trigger-steps";
import { toTriggerWriteList, upsertTrigger } from "@/client/things/automation/trigger-writes";
import { ScheduleEditor } from "@/client/things/schedule/schedule-editor";
import type { StoredSchedule } from "@/client/things/schedule/schedule-trigger";

/** Sets when the automation runs by itself. */
export function ScheduleTriggerStep({
  editingTriggerId,
  blueprint: { triggers = [] },
  onClose,
  onSaveTriggers,
  isPending,
}: TriggerWriteStepProps) {
  const edited = triggers.find(
    (trigger): trigger is ScheduleTrigger => trigger.type === "rrule" && trigger.id === editingTriggerId,
  );
  // An edited trigger can be saved again without any change, because its schedule is the starting
  // value. A new one starts undefined, which keeps the submit button disabled.
  const [value, setValue] = useState<StoredSchedule | undefined>(edited);

  const save = async () => {
    if (!value) return;
    // Only the schedule's own fields are picked, since the starting value is a whole trigger that
    // also carries its id and `next_run_at`.
    const { rrule_expression, timezone, start_at } = value;
    const trigger = { type: "rrule", rrule_expression, timezone, start_at } as const;
    try {
      // When a colleague has removed it meanwhile, what was set up here begins anew.
      await onSaveTriggers(upsertTrigger(toTriggerWriteList(triggers), trigger, edited?.id));
      onClose();
    } catch (error) {
      showErrorToast(error, "Failed to save schedule trigger");
    }
  };

  return (
    <>
      <ScheduleEditor initialValue={edited} onChange={setValue} />
      <TriggerStepFooter onCancel={onClose} onSubmit={save} isPending={isPending} disabled={!value} />
    </>
  );
}
