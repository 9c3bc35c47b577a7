/*
 * Shows the schedule form in a popover and passes a schedule on when the user saves. The form
 * reports edits into a draft that lives in PopoverForm; nothing reaches the caller until Save or
 * Clear, which both run through onSave. Cancel goes straight to closing. Whether the popover is
 * open is the caller's state, so each way of closing ends in onOpenChange.
 */
import { type ReactElement, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { CompactScheduleForm } from "./compact-schedule-form";
import type { StoredSchedule } from "./schedule-trigger";

export interface ScheduleTriggerPopoverProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /**
   * Null and undefined both mean that nothing is stored yet.
   */
  readonly value: StoredSchedule | null | undefined;
  /** Takes the saved schedule, or nothing when it was cleared. */
  readonly onScheduleChange: (schedule: StoredSchedule | undefined) => void;
  /** The button that opens it. */
  readonly children: ReactElement;
  readonly disabled?: boolean;
}

/** Sets up when something runs, beside the button that tells it. */
export function ScheduleTriggerPopover({
  open,
  onOpenChange,
  value,
  onScheduleChange,
  children,
  disabled = false,
}: ScheduleTriggerPopoverProps) {
  // This asks the caller to close; the popover stays open until the caller passes open as false.
  const close = () => onOpenChange(false);
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger
        render={children}
        disabled={disabled}
        analyticsId="schedule-trigger-popover-trigger"
        analyticsCategory="schedule-trigger-popover"
      />
      <PopoverContent align="start" className="w-86 p-0">
        <PopoverForm
          value={value}
          onCancel={close}
          onSave={(schedule) => {
            // The schedule is handed over first: if the callback throws, close is not reached and
            // the draft stays on screen.
            onScheduleChange(schedule);
            close();
          }}
        />
      </PopoverContent>
    </Popover>
  );
}

interface PopoverFormProps {
  readonly value: StoredSchedule | null | undefined;
  readonly onCancel: () => void;
  /**
   * Undefined stands for a cleared schedule, which is how Clear and Save share one path.
   */
  readonly onSave: (schedule: StoredSchedule | undefined) => void;
}

/** Stands in the popover only while that is open: what was cancelled is forgotten. */
function PopoverForm({ value, onCancel, onSave }: PopoverFormProps) {
  // The value is read when the form mounts, so a later change of it doesn't overwrite the draft.
  // Without a stored schedule the draft is undefined, and Save stays disabled until the form
  // reports one.
  const [edited, setEdited] = useState(value ?? undefined);
  return (
    <>
      <div className="max-h-[min(28rem,calc(var(--available-height)-3.5rem))] overflow-y-auto p-4">
        <CompactScheduleForm initialValue={value} onChange={setEdited} />
      </div>
      <div className="flex items-center gap-2 border-border border-t p-3">
        <Button
          variant="ghost"
          size="compact"
          className="mr-auto"
          analyticsId="schedule-delete"
          analyticsCategory="schedule"
          onClick={() => onSave(undefined)}
        >
          Clear
        </Button>
        <Button
          variant="outline"
          size="compact"
          analyticsId="schedule-cancel"
          analyticsCategory="schedule"
          onClick={onCancel}
        >
          Cancel
        </Button>
        <Button
          size="compact"
          disabled={!edited}
          analyticsId="schedule-submit"
          analyticsCategory="schedule"
          onClick={() => onSave(edited)}
        >
          Save Schedule
        </Button>
      </div>
    </>
  );
}
