/*
 * Lays out a person's or organisation's data exports as a table, one row for each export it is
 * handed. It fetches and keeps nothing: the rows, the rights and the deletion state come in as
 * props, and a row's delete action goes back up as that export's id. Type, time, row count and
 * size are turned into text on the way, each with a fallback for values that are missing or
 * unknown, while status and actions are left to their own components.
 */
import { DateTime } from "luxon";
import type { DataExport } from "@/api/types";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { UserAvatarLabel } from "@/client/kit/people/user-avatar-label";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";
import { DataExportActions } from "./data-export-actions";
import { DataExportStatusBadge } from "./data-export-status-badge";
import { formatExportFileSize } from "./format-export-file-size";

/**
 * Maps a type as the service names it to what is shown. A type without an entry is shown under its
 * raw name, so a new one still gets a readable cell.
 */
const typeLabels: Readonly<Record<string, string>> = { user_usage_summary_v1: "Usage" };

interface DataExportsTableProps {
  readonly exports: readonly DataExport[];
  /**
   * Only handed on to each row's actions; no column or row of the table depends on it.
   */
  readonly isAdmin: boolean;
  /** While one export is deleted no other can be. */
  readonly isDeleting: boolean;
  readonly onDelete: (id: string) => void;
}

export function DataExportsTable({ exports, isAdmin, isDeleting, onDelete }: DataExportsTableProps) {
  const uses24HourClock = useUses24HourClock();
  // Only a missing row count becomes "-". An export with 0 rows shows "0", since `??` lets zero
  // through where `||` would not.
  return (
    <Table className="min-w-170 table-fixed">
      <TableHeader className="static bg-transparent">
        <TableRow className="hover:bg-transparent">
          <TableHead className="w-20 pl-4">Export</TableHead>
          <TableHead className="w-36">Created</TableHead>
          <TableHead>Created by</TableHead>
          <TableHead className="w-28">Status</TableHead>
          <TableHead className="w-16">Rows</TableHead>
          <TableHead className="w-20">Size</TableHead>
          <TableHead className="w-22">
            <span className="sr-only">Actions</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {exports.map((dataExport) => (
          <TableRow key={dataExport.id}>
            <TableCell className="h-11 truncate py-0 pl-4 font-medium">
              {typeLabels[dataExport.type] ?? dataExport.type}
            </TableCell>
            <TableCell className="truncate py-0 tabular-nums">
              {createdLabel(dataExport.created_at, uses24HourClock)}
            </TableCell>
            <TableCell className="py-0">
              <UserAvatarLabel
                user={dataExport.creator}
                showRole={false}
                size="small"
                initialsCount={1}
                showHoverCard
              />
            </TableCell>
            <TableCell className="py-0">
              <DataExportStatusBadge dataExport={dataExport} />
            </TableCell>
            <TableCell className="truncate py-0 tabular-nums">
              {dataExport.file_size_rows?.toLocaleString() ?? "-"}
            </TableCell>
            <TableCell className="truncate py-0 tabular-nums">
              {formatExportFileSize(dataExport.file_size_bytes)}
            </TableCell>
            <TableCell className="py-0 pr-4">
              <DataExportActions
                dataExport={dataExport}
                isAdmin={isAdmin}
                isDeleting={isDeleting}
                onDelete={() => onDelete(dataExport.id)}
              />
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}

/**
 * Luxon by default answers unparseable text with an invalid DateTime instead of throwing, so
 * validity is checked before the formatter sees it.
 */
function createdLabel(time: string | null | undefined, uses24HourClock: boolean): string {
  const created = DateTime.fromISO(time ?? "");
  return created.isValid ? formatDateTimeLabel(created, uses24HourClock) : "Unknown time";
}
