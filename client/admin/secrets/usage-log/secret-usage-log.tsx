/*
 * Shows the recorded uses of one secret page by page, with filters for dates and users. The
 * filters and the expanded rows are state here, and useAuditEvents gets the filters, the default
 * range and the secret's id. The list it returns drives both the body and the pager. Either filter
 * changes through one function, which also takes the list back to its first page.
 */
import { useState } from "react";
import { useAuditEvents } from "@/client/admin/audit/events/use-audit-events";
import { AuditEventsDateFilter } from "@/client/admin/audit/filters/audit-events-date-filter";
import type { AuditEventFilters } from "@/client/admin/audit/filters/audit-events-filter-bar";
import { AuditEventsUserFilter } from "@/client/admin/audit/filters/audit-events-user-filter";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { lastDaysIsoRange } from "@/client/kit/filters/date-range";
import { ListPager } from "@/client/kit/lists/list-pager";
import { SecretUsageRows } from "./secret-usage-rows";

const secretUsageLogPageSize = 25;
const secretUsageLogDefaultDays = 30;

const CATEGORY = "org-secret-usage-log";

/** Who used a secret and for what, newest first. */
export function SecretUsageLog({ secretId }: { readonly secretId: string }) {
  // Worked out once, when the component mounts, and then kept. A range counted back from the
  // present could differ from one render to the next, and the query and the date filter would be
  // given new bounds each time.
  const [defaultRange] = useState(() => lastDaysIsoRange(secretUsageLogDefaultDays));
  // The event type is set here and neither filter offers to change it. The dates are left out at
  // first, and defaultRange is passed beside the filters for that case.
  const [filters, setFilters] = useState<AuditEventFilters>({ eventTypes: ["secret_accessed"], userIds: [] });
  const [expandedIds, setExpandedIds] = useState<ReadonlySet<string>>(new Set());
  const list = useAuditEvents(filters, defaultRange, { pageSize: secretUsageLogPageSize, secretId });
  const filter = (changes: Partial<AuditEventFilters>) => {
    // Merging keeps what is already set: choosing users leaves the dates and the event type as
    // they were.
    setFilters({ ...filters, ...changes });
    // A later page of the old results may not exist in the new ones, which can be fewer.
    list.showFirst();
  };
  return (
    <section aria-label="Usage log" className="flex flex-col gap-3 border-border border-t pt-4">
      <div className="flex flex-col gap-1">
        <h3 className="font-medium text-sm">Usage log</h3>
        <p className="text-pretty text-secondary-foreground text-xs">
          Each time Korvel used this secret in a sandbox command. The count above is a lifetime total.
        </p>
      </div>
      <div className="flex flex-wrap items-center gap-1.5">
        <AuditEventsDateFilter
          from={filters.sentAtFrom}
          to={filters.sentAtTo}
          defaultRange={defaultRange}
          onChange={({ from, to }) => filter({ sentAtFrom: from, sentAtTo: to })}
        />
        <AuditEventsUserFilter
          selectedUserIds={filters.userIds}
          onSelectedUserIdsChange={(userIds) => filter({ userIds })}
        />
      </div>
      {drawBody()}
    </section>
  );

  function drawBody() {
    if (list.isLoading) {
      return (
        <div className="flex h-40 items-center justify-center transition-opacity delay-300 starting:opacity-0">
          <Spinner size="md" />
        </div>
      );
    }
    if (list.error) {
      return (
        <ErrorState
          title="Failed to load usage log"
          error={list.error}
          onRetry={list.retry}
          isRetrying={list.isRetrying}
          analyticsCategory={CATEGORY}
        />
      );
    }
    // Reached only when loading is over and no error is set, so zero means that nothing matched
    // and not that nothing has arrived yet.
    if (list.loadedTotal === 0) {
      return (
        <p className="rounded-md border border-border px-4 py-8 text-center text-secondary-foreground text-sm">
          No recorded uses in this range.
        </p>
      );
    }
    return (
      <div className="-mx-4 -mb-4">
        <SecretUsageRows events={list.rows} expandedIds={expandedIds} onExpandedIdsChange={setExpandedIds} />
        <ListPager {...list} analyticsId="secret-usage" analyticsCategory={CATEGORY} />
      </div>
    );
  }
}
