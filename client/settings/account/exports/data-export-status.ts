/*
 * Holds the label, the badge variant and the progress flag of each export status in one table,
 * from which the badge and the checks on actions both read.
 */
import type { DataExport, DataExportStatus } from "@/api/types";
import type { BadgeVariantProps } from "@/client/kit/buttons/badge-variants";

interface StatusLook {
  readonly label: string;
  readonly variant: BadgeVariantProps["variant"];
  /** The service still works on the file. */
  readonly isInProgress: boolean;
}

/**
 * The Record type demands an entry for each status, so a newly added one fails type checking until
 * it gets its look here.
 */
export const dataExportStatuses: Readonly<Record<DataExportStatus, StatusLook>> = {
  pending: { label: "Pending", variant: "ghost", isInProgress: true },
  running: { label: "Running", variant: "secondary", isInProgress: true },
  completed: { label: "Completed", variant: "success", isInProgress: false },
  failed: { label: "Failed", variant: "destructive", isInProgress: false },
};

export function isDataExportInProgress({ status }: Pick<DataExport, "status">): boolean {
  return dataExportStatuses[status].isInProgress;
}
