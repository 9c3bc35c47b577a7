/*
 * Shows a form for a schedule and a button that clears it. The form keeps its own state from its
 * initial value, so it must be told apart whether a new value is the echo of its own change or
 * comes from elsewhere. A changed round gives the form a new key, which makes React build it anew.
 */
import { useState } from "react";
import type { ScheduleTriggerWrite } from "@/api/types";
import { Surface } from "@/client/editor/menus/surface";
import { Button } from "@/client/kit/buttons/button";
import { CompactScheduleForm } from "@/client/things/schedule/compact-schedule-form";

interface SchedulePanelProps {
  readonly value: ScheduleTriggerWrite | null;
  readonly onChange: (value: ScheduleTriggerWrite | null) => void;
}

/** Sets when an automation runs. */
export function SchedulePanel({ value, onChange }: SchedulePanelProps) {
  const { round, noteOwn } = useOthersChanges(value);
  return (
    <Surface className="flex w-86 flex-col">
      <div className="max-h-[min(26rem,60vh)] overflow-y-auto p-4">
        <CompactScheduleForm
          key={round}
          initialValue={value}
          stopClickPropagation
          onChange={(schedule) => {
            if (!schedule || schedule === value) return;
            // Fields of the old schedule that the form doesn't give are carried over.
            const next: ScheduleTriggerWrite = { ...value, ...schedule, type: "rrule" };
            // Noted before it is passed on, so that the value is known as the form's own when it
            // comes back.
            noteOwn(next);
            onChange(next);
          }}
        />
      </div>
      <div className="border-border border-t p-3">
        <Button
          variant="outline"
          size="compact"
          className="w-full"
          analyticsId="schedule-clear"
          analyticsCategory="schedule"
          onClick={(event) => {
            event.stopPropagation();
            onChange(null);
          }}
        >
          Clear
        </Button>
      </div>
    </Surface>
  );
}

/** Counts the schedules that came from somebody else, or from an undo: the form begins anew with each. */
function useOthersChanges(value: ScheduleTriggerWrite | null) {
  const [seen, setSeen] = useState(value);
  const [own, noteOwn] = useState(value);
  const [round, setRound] = useState(0);
  // State is set during rendering here, which React allows under a condition that ends: once seen
  // equals the value, this is skipped. A cleared schedule updates seen but leaves the form
  // standing.
  if (!isSameSchedule(value, seen)) {
    setSeen(value);
    if (value && !isSameSchedule(value, own)) setRound(round + 1);
  }
  return { round, noteOwn };
}

function isSameSchedule(one: ScheduleTriggerWrite | null, other: ScheduleTriggerWrite | null): boolean {
  // Two nulls count as the same. A difference in other fields isn't noticed.
  return (
    one?.rrule_expression === other?.rrule_expression &&
    one?.timezone === other?.timezone &&
    one?.start_at === other?.start_at
  );
}
