/*
 * Lets the reader choose one of the known task trackers or none, and saves the choice at once. The
 * options are built a single time, when the module loads, and serve both the select and the items
 * drawn in it.
 */
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { TASK_TRACKERS, type TaskTracker } from "@/shared/organization/task-trackers";
import type { OrgSettings } from "../org-settings-row";

/**
 * `null` is a choice of its own here and is sent as such. An organisation without the field shows
 * it too.
 */
const NONE = { value: null, label: "None" };

/**
 * `Object.entries` gives its keys as plain strings, hence the cast.
 */
const TRACKERS = [
  NONE,
  ...Object.entries(TASK_TRACKERS).map(([value, label]) => ({ value: value as TaskTracker, label })),
];

/** Chooses where new tasks go. */
export function TaskTrackerSelect({
  org,
  setOrg,
  disabledReason,
  id,
}: OrgSettings & { readonly id: string }) {
  // Items are keyed by label because a value can be `null`, so labels must differ from one
  // another.
  return (
    <Select
      items={TRACKERS}
      value={org.default_task_tracker ?? null}
      onValueChange={(default_task_tracker) => void setOrg({ default_task_tracker })}
      disabled={disabledReason !== null}
    >
      <SelectTrigger id={id} analyticsId="org-task-tracker-select-trigger" analyticsCategory="settings">
        <SelectValue />
      </SelectTrigger>
      <SelectContent align="end">
        {TRACKERS.map(({ value, label }) => (
          <SelectItem
            key={label}
            value={value}
            analyticsId={`org-task-tracker-select-item-${value ?? "none"}`}
            analyticsCategory="settings"
          >
            {label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
