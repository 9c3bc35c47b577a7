/*
 * Turns an export's status into a badge with the label and variant from the shared table, plus a
 * spinner while the service works on it. A failed export also carries its error message as a
 * tooltip.
 */
import type { DataExport } from "@/api/types";
import { Badge } from "@/client/kit/basics/badge";
import { cn } from "@/client/kit/cn";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { dataExportStatuses } from "./data-export-status";

type DataExportStatusBadgeProps = {
  readonly dataExport: Pick<DataExport, "status" | "error_message">;
};

/** How far an export is; a failed one says why to the pointer and to the keyboard. */
export function DataExportStatusBadge({ dataExport }: DataExportStatusBadgeProps) {
  const { status, error_message: reason } = dataExport;
  const { label, variant, isInProgress } = dataExportStatuses[status];
  // A message on any other status is ignored, and a failed export whose message is null or empty
  // gets neither tooltip text nor a tab stop.
  const hasReason = status === "failed" && Boolean(reason);
  return (
    <Tooltip content={hasReason && <span className="whitespace-pre-line">{reason}</span>} side="top">
      <Badge
        variant={variant}
        size="sm"
        rounded="full"
        tabIndex={hasReason ? 0 : undefined}
        className={cn(status === "failed" && "cursor-help")}
      >
        {isInProgress && <Spinner size="xs" aria-label={undefined} />}
        {label}
      </Badge>
    </Tooltip>
  );
}
