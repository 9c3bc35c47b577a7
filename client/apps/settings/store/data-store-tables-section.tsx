/*
 * Loads the tables of one store and draws a row for each, inside a titled section that stands
 * there from the start. Only the part below the heading changes between loading, empty, failed and
 * filled. Whether rules can be edited is decided by the caller and passed on to each row.
 */
import { ADMIN_BAR_CATEGORY } from "@/client/apps/settings/admin-bar-chip";
import { SettingsSection } from "@/client/apps/settings/settings-section";
import { useApiQuery } from "@/client/core/api/queries";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { DataStoreTableRow } from "./data-store-table-row";

interface DataStoreTablesSectionProps {
  readonly storeId: string;
  readonly canManage: boolean;
}

/** The tables of a store, with the rules for their rows. */
export function DataStoreTablesSection({ storeId, canManage }: DataStoreTablesSectionProps) {
  const tables = useApiQuery("get", "/data_stores/{store_id}/tables", {
    params: { path: { store_id: storeId } },
  });
  // The order of the checks matters: data comes before the error, so a failed reread leaves the
  // rows on screen, and the error appears only when there is nothing to show.
  const renderTables = () => {
    // While nothing is loaded the length is undefined, not 0, so the sentence about no tables
    // waits for a real, empty answer.
    if (tables.data?.data.length === 0) {
      return <p className="text-secondary-foreground text-sm">This data store has no tables.</p>;
    }
    if (tables.data) {
      return tables.data.data.map((table) => (
        <DataStoreTableRow key={table.id} table={table} canManage={canManage} />
      ));
    }
    // No data and no error means that the first answer is still awaited.
    if (!tables.isError) return <Skeleton className="h-32 animate-appear-late" />;
    return (
      <ErrorState
        error={tables.error}
        title="Could not load tables"
        onRetry={() => void tables.refetch()}
        isRetrying={tables.isFetching}
        showContactSupport={false}
        analyticsCategory={ADMIN_BAR_CATEGORY}
      />
    );
  };
  return (
    <SettingsSection
      title="Tables"
      description={
        <>
          Row rules for everyone who uses the data, directly and in apps.
          {!canManage && " Only data store owners can change them."}
        </>
      }
    >
      {renderTables()}
    </SettingsSection>
  );
}
