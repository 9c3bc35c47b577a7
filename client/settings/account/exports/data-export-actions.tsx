/*
 * Draws the download link and the delete button of one export. For each of them a function first
 * works out why it can't be used, or null if it can, and that one value decides whether the
 * control is disabled and which hint explains it. Deleting itself is left to the caller's
 * onDelete.
 */
import type { DataExport } from "@/api/types";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { isDataExportInProgress } from "./data-export-status";

interface DataExportActionsProps {
  readonly dataExport: DataExport;
  readonly isAdmin: boolean;
  readonly isDeleting: boolean;
  readonly onDelete: () => void;
}

export function DataExportActions({ dataExport, isAdmin, isDeleting, onDelete }: DataExportActionsProps) {
  const { filename, download_url: address } = dataExport;
  // Null here implies that there is an address, since a missing or empty one gives a reason of its
  // own.
  const noDownload = whyNoDownload(dataExport, isAdmin);
  const noDeletion = whyNoDeletion(dataExport, isAdmin, isDeleting);
  // The two hints take turns: with a reason, DisabledReason explains it and the tooltip is off;
  // with null, the tooltip names the action.
  return (
    <div className="flex justify-end gap-1">
      <DisabledReason reason={noDownload}>
        <Tooltip content="Download CSV" disabled={noDownload !== null}>
          <ExternalLink
            href={noDownload === null && address ? address : undefined}
            disabled={noDownload !== null}
            // Without an address the element is no link by itself.
            role={noDownload === null ? undefined : "link"}
            aria-disabled={noDownload !== null}
            aria-label={`Download ${filename}`}
            variant="ghost"
            size="iconXs"
            analyticsId="download-data-export"
            analyticsCategory="data-exports"
          >
            <Icon name="IconArrowDown" />
          </ExternalLink>
        </Tooltip>
      </DisabledReason>
      <DisabledReason reason={noDeletion}>
        <Tooltip content="Delete export" disabled={noDeletion !== null}>
          <Button
            variant="ghost"
            size="iconXs"
            disabled={noDeletion !== null}
            aria-label={`Delete ${filename}`}
            onClick={onDelete}
            analyticsId="delete-data-export"
            analyticsCategory="data-exports"
          >
            <Icon name="IconTrashCan" />
          </Button>
        </Tooltip>
      </DisabledReason>
    </div>
  );
}

/**
 * The first reason that applies wins, so the order matters. A pending export without an address is
 * reported as still being generated; were the address checked first, it would be called
 * unavailable. A member reads about admins whatever the status.
 */
function whyNoDownload(dataExport: DataExport, isAdmin: boolean): string | null {
  if (!isAdmin) return "Only admins can download exports";
  if (isDataExportInProgress(dataExport)) return "Export is still being generated";
  return dataExport.download_url ? null : "Download is unavailable";
}

/**
 * A running deletion comes last: it blocks the button only for an admin whose export is finished
 * or failed.
 */
function whyNoDeletion(dataExport: DataExport, isAdmin: boolean, isDeleting: boolean): string | null {
  if (!isAdmin) return "Only admins can delete exports";
  if (isDataExportInProgress(dataExport)) return "Cannot delete an export while it is still being generated";
  return isDeleting ? "Deleting export..." : null;
}
