/*
 * Renders a small outline button that describes a schedule, or reads "Add Schedule" when there is
 * none, and wraps it in the popover where the schedule is set. A choice made in the popover goes
 * two ways: into local state, which feeds both the label and the popover's value, and out through
 * the callback to the caller.
 */
import { useState } from "react";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { describeSchedule } from "@/client/things/schedule/describe-schedule";
import type { StoredSchedule } from "@/client/things/schedule/schedule-trigger";
import { ScheduleTriggerPopover } from "@/client/things/schedule/schedule-trigger-popover";

interface AddScheduleButtonProps {
  /** Takes nothing when the schedule was cleared. */
  readonly onScheduleChange: (schedule: StoredSchedule | undefined) => void;
  /** The schedule shown at first. From then on the button keeps the person's own choice. */
  readonly existingSchedule?: StoredSchedule | undefined;
  readonly disabled?: boolean;
}

/** Tells a schedule and opens what sets it. */
export function AddScheduleButton({
  onScheduleChange,
  existingSchedule,
  disabled = false,
}: AddScheduleButtonProps) {
  const use24h = useUses24HourClock();
  // Only the first render reads the prop, so a caller that wants another schedule shown has to
  // mount the button anew.
  const [schedule, setSchedule] = useState(existingSchedule);
  const [isOpen, setIsOpen] = useState(false);
  return (
    <ScheduleTriggerPopover
      open={isOpen}
      onOpenChange={setIsOpen}
      value={schedule}
      onScheduleChange={(next) => {
        // An undefined value is stored too, which brings back the "Add Schedule" label.
        setSchedule(next);
        onScheduleChange(next);
      }}
      disabled={disabled}
    >
      <Button
        variant="outline"
        size="xs"
        analyticsId="create-workflow-schedule-button"
        analyticsCategory="agents"
        disabled={disabled}
        className="max-w-full gap-1"
      >
        <Icon name="IconClock" size={12} />
        <span className="truncate">{schedule ? describeSchedule(schedule, use24h) : "Add Schedule"}</span>
      </Button>
    </ScheduleTriggerPopover>
  );
}
