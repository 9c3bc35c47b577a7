/*
 * Draws the status of an import as a coloured label, with a spinner while it is active and an icon
 * when it has failed. Label and colour are looked up by status, so a new status needs an entry in
 * that table, or the lookup has nothing to take apart.
 */
import type { MeetingImportRun } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { isActiveRun } from "./import-run-texts";

const looks = {
  queued: { label: "Queued", className: "text-warning-subtle-foreground" },
  running: { label: "Running", className: "text-secondary-foreground" },
  completed: { label: "Completed", className: "text-secondary-foreground" },
  failed: { label: "Failed", className: "text-destructive" },
} as const;

interface MeetingImportRunStatusProps {
  readonly run: Pick<MeetingImportRun, "status" | "error_message">;
}

/** How far an import is; a failed one says why to the pointer and to the keyboard. */
export function MeetingImportRunStatus({ run }: MeetingImportRunStatusProps) {
  const { label, className } = looks[run.status];
  // A message on a run that hasn't failed is ignored. Without a reason the label can't be reached
  // by the keyboard and gets no help cursor.
  const reason = run.status === "failed" ? run.error_message : null;
  return (
    <Tooltip content={reason}>
      <span
        tabIndex={reason ? 0 : undefined}
        className={cn("flex items-center gap-1.5 rounded-sm text-xs", reason && "cursor-help", className)}
      >
        {isActiveRun(run) && <Spinner size="xs" aria-label={undefined} />}
        {run.status === "failed" && <Icon name="IconCircleInfo" size={14} />}
        {label}
      </span>
    </Tooltip>
  );
}
