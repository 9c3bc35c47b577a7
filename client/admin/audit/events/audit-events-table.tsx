/*
 * Joins the filter bar, the query for events and the paged rows into one view. The filters come
 * from the parent and go back to it on a change, while the default dates and the opened payloads
 * are kept here. The filter bar is drawn in every state, so filters can still be changed when
 * loading has failed or nothing matches.
 */
import { useState } from "react";
import {
  type AuditEventFilters,
  AuditEventsFilterBar,
} from "@/client/admin/audit/filters/audit-events-filter-bar";
import {
  defaultAuditDateRange,
  isDefaultAuditDateRange,
} from "@/client/admin/audit/filters/default-date-range";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { ListPager } from "@/client/kit/lists/list-pager";
import { AuditEventRows } from "./audit-event-rows";
import { useAuditEvents } from "./use-audit-events";

interface AuditEventsTableProps {
  readonly filters: AuditEventFilters;
  readonly onFiltersChange: (filters: AuditEventFilters) => void;
}

/** What happened in the organisation, newest first, with its filters. */
export function AuditEventsTable({ filters, onFiltersChange }: AuditEventsTableProps) {
  // Worked out on the first render and then kept. Taken anew on later renders, the range could
  // move with the clock, and a table left open would ask for a different list and see its own
  // default dates as a filter.
  const [defaultRange] = useState(defaultAuditDateRange);
  // Kept above the rows and by event id, so a payload that was opened is open again after turning
  // to another page and back.
  const [expandedIds, setExpandedIds] = useState<ReadonlySet<string>>(new Set());
  const list = useAuditEvents(filters, defaultRange);
  return (
    <>
      <div className="px-4 pt-4 pb-1">
        <AuditEventsFilterBar
          filters={filters}
          defaultDateRange={defaultRange}
          onFiltersChange={onFiltersChange}
        />
      </div>
      {drawBody()}
    </>
  );

  // Called as a plain function, not rendered as a component, so what it draws keeps its place in
  // this component. The order of checks matters: loading, then failure, then emptiness, because an
  // empty total means "no events" only after the first two are ruled out.
  function drawBody() {
    if (list.isLoading) {
      return (
        <div className="flex h-80 items-center justify-center transition-opacity delay-300 starting:opacity-0">
          <Spinner size="md" />
        </div>
      );
    }
    // Also reached when a later page fails, and then the error stands in place of the rows already
    // read. The retry asks for just that page again in this case.
    if (list.error) {
      return (
        <ErrorState
          title="Failed to load audit events"
          error={list.error}
          onRetry={list.retry}
          isRetrying={list.isRetrying}
          analyticsCategory="audit-log"
        />
      );
    }
    // Counts the events of all pages read so far, not those of the page on show.
    if (list.loadedTotal === 0) {
      return (
        <EmptyState
          icon="IconPageLock"
          title={
            isFiltered(filters, defaultRange) ? "No audit events match these filters" : "No audit events yet"
          }
        />
      );
    }
    return (
      <>
        <AuditEventRows events={list.rows} expandedIds={expandedIds} onExpandedIdsChange={setExpandedIds} />
        <ListPager {...list} analyticsId="audit-events" analyticsCategory="audit-log" />
      </>
    );
  }
}

/**
 * Chooses only the wording for an empty list. Without kinds, people or dates it is false and the
 * text is "No audit events yet"; a single chosen user is enough to make it true.
 */
function isFiltered(
  { eventTypes, userIds, sentAtFrom, sentAtTo }: AuditEventFilters,
  defaultRange: ReturnType<typeof defaultAuditDateRange>,
): boolean {
  // Dates equal to the default range don't count as a filter, even when they are spelled out in
  // the address.
  const hasOwnDates = !isDefaultAuditDateRange({ from: sentAtFrom, to: sentAtTo }, defaultRange);
  return eventTypes.length > 0 || userIds.length > 0 || hasOwnDates;
}
