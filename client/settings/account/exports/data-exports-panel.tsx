/*
 * Lets admins start a usage export and shows the earlier ones beneath. The panel owns a reference
 * to the "New export" button and shares it between its two halves: the button fills it, and the
 * list uses it to place focus after a deletion. The list goes through loading, failed, empty and
 * filled views, and asks for confirmation before an export is deleted.
 */
import { type RefObject, useRef } from "react";
import { takeLostFocus } from "@/client/core/ui/take-lost-focus";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { DataExportsTable } from "./data-exports-table";
import { useCreateDataExport, useDataExports, useDeleteDataExport } from "./use-data-exports";

interface DataExportsPanelProps {
  readonly isAdmin: boolean;
}

export function DataExportsPanel({ isAdmin }: DataExportsPanelProps) {
  // Held here since the button and the list are siblings. It is read only when a deletion has been
  // answered, by which time the button is mounted.
  const newExport = useRef<HTMLButtonElement>(null);
  return (
    <>
      <div className="mt-4 w-full">
        <SettingsSectionTitle
          title="Usage"
          description="Export usage details for all users in this organization."
        />
      </div>
      <SettingsSectionContent className="flex-row items-center gap-3 py-4">
        <IconTile icon="IconTable" />
        <div className="flex min-w-0 flex-1 flex-col gap-1">
          <p className="font-medium text-sm">Usage CSV</p>
          <p className="text-pretty text-secondary-foreground text-xs">
            Canvases, chats, chat messages, and skills installed. Per user.
          </p>
        </div>
        <NewExportButton isAdmin={isAdmin} buttonRef={newExport} />
      </SettingsSectionContent>
      <div className="mt-4 w-full">
        <SettingsSectionTitle title="Previous exports" />
      </div>
      <PreviousExports isAdmin={isAdmin} onDeletionAnswered={() => takeLostFocus(newExport.current)} />
    </>
  );
}

interface NewExportButtonProps extends DataExportsPanelProps {
  readonly buttonRef: RefObject<HTMLButtonElement | null>;
}

/**
 * Disabled for members and while a request is running, so a second press can't start another
 * export meanwhile. Only for an admin does it stay focusable when disabled: the state passes, and
 * the keyboard keeps its place. Members get the reason instead.
 */
function NewExportButton({ isAdmin, buttonRef }: NewExportButtonProps) {
  const { isCreating, createUsageExport } = useCreateDataExport();
  return (
    <DisabledReason reason={isAdmin ? null : "Only admins can create exports"} className="shrink-0">
      <Button
        ref={buttonRef}
        size="sm"
        disabled={!isAdmin || isCreating}
        focusableWhenDisabled={isAdmin}
        onClick={createUsageExport}
        analyticsId="create-data-export"
        analyticsCategory="data-exports"
      >
        {isCreating ? (
          <Spinner aria-label={undefined} className="text-current" />
        ) : (
          <Icon name="IconPlusSmall" />
        )}
        New export
      </Button>
    </DisabledReason>
  );
}

interface PreviousExportsProps extends DataExportsPanelProps {
  /**
   * Called when a deletion has been answered; the row that held the focus may be gone by then.
   */
  readonly onDeletionAnswered: () => void;
}

/**
 * The order of the checks matters. While the first read is under way there are no exports either,
 * so loading has to be ruled out before their absence can count as a failure, and absence before
 * their number is looked at.
 */
function PreviousExports({ isAdmin, onDeletionAnswered }: PreviousExportsProps) {
  const list = useDataExports();
  const { isDeleting, deleteExport } = useDeleteDataExport({ onAnswered: onDeletionAnswered });
  const { showDestructiveAlert } = useAlert();

  // The id is kept across the question, so the answer applies to the export whose button was
  // pressed. Declining leaves everything as it was.
  const askToDelete = async (id: string) => {
    const isConfirmed = await showDestructiveAlert("Delete export?", {
      description: "This removes the export record and its CSV file.",
    });
    if (isConfirmed) deleteExport(id);
  };

  if (list.isLoading) {
    // The spinner starts out transparent and begins to fade in after 300 ms, so a quick answer
    // shows no flicker.
    return (
      <SettingsSectionContent className="h-60 items-center justify-center">
        <Spinner size="md" className="transition-opacity delay-300 starting:opacity-0" />
      </SettingsSectionContent>
    );
  }
  // A list that was read once stays in view when it can't be read again.
  if (!list.exports) {
    // Trying again reads the list anew, and the button shows it through isFetching, because
    // isLoading alone doesn't tell of each later attempt.
    return (
      <SettingsSectionContent>
        <ErrorState
          title="Failed to load exports"
          error={list.error}
          onRetry={() => void list.refetch()}
          isRetrying={list.isFetching}
          analyticsCategory="data-exports-error-state"
        />
      </SettingsSectionContent>
    );
  }
  // An empty list was read successfully, so it gets an explanation and no retry.
  if (list.exports.length === 0) {
    return (
      <SettingsSectionContent>
        <EmptyState
          icon="IconTable"
          title="No exports yet"
          description="Completed, running, and failed exports will appear here."
        />
      </SettingsSectionContent>
    );
  }
  // Members get the same table; isAdmin travels down to the rows' actions, which then say why they
  // are disabled. Further pages are added by the loader below the table.
  return (
    <>
      <SettingsSectionContent className="px-0">
        <DataExportsTable
          exports={list.exports}
          isAdmin={isAdmin}
          isDeleting={isDeleting}
          onDelete={(id) => void askToDelete(id)}
        />
      </SettingsSectionContent>
      <div className="w-full">
        <InfiniteListLoader
          hasNextPage={list.hasNextPage}
          isFetchingNextPage={list.isFetchingNextPage}
          fetchNextPage={() => list.fetchNextPage()}
          loadingText="Loading more exports..."
        />
      </div>
    </>
  );
}
