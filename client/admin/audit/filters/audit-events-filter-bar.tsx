/*
 * Puts the three event filters side by side and merges their changes. A filter knows only its own
 * part, and the bar turns a change of that part into a complete new set of filters for the parent.
 * It keeps no state, so what the filters show is what the parent last passed in.
 */
import type { DateRange } from "@/client/kit/filters/date-range";
import type { AuditEventType } from "@/shared/audit/audit-event-types";
import { AuditEventsDateFilter } from "./audit-events-date-filter";
import { AuditEventsEventTypeFilter } from "./audit-events-event-type-filter";
import { AuditEventsUserFilter } from "./audit-events-user-filter";

/**
 * An empty list means no restriction, not "match nothing".
 */
export interface AuditEventFilters {
  readonly eventTypes: readonly AuditEventType[];
  readonly userIds: readonly string[];
  /**
   * Undefined is allowed explicitly, besides leaving the field out, because clearing the dates
   * writes undefined into both fields.
   */
  readonly sentAtFrom?: string | undefined;
  readonly sentAtTo?: string | undefined;
}

interface AuditEventsFilterBarProps {
  readonly filters: AuditEventFilters;
  readonly defaultDateRange: Required<DateRange>;
  /** Given all filters, of which one changed. */
  readonly onFiltersChange: (filters: AuditEventFilters) => void;
}

export function AuditEventsFilterBar({
  filters,
  defaultDateRange,
  onFiltersChange,
}: AuditEventsFilterBarProps) {
  // The old filters are spread first and the changed part is put over them. With one kind and two
  // people chosen, picking new dates keeps the kind and the people. Both dates are replaced
  // together, so clearing the range leaves no half of the old one behind.
  return (
    <div className="flex flex-wrap items-center gap-1.5">
      <AuditEventsEventTypeFilter
        selectedEventTypes={filters.eventTypes}
        onSelectedEventTypesChange={(eventTypes) => onFiltersChange({ ...filters, eventTypes })}
      />
      <AuditEventsDateFilter
        from={filters.sentAtFrom}
        to={filters.sentAtTo}
        defaultRange={defaultDateRange}
        onChange={({ from, to }) => onFiltersChange({ ...filters, sentAtFrom: from, sentAtTo: to })}
      />
      <AuditEventsUserFilter
        selectedUserIds={filters.userIds}
        onSelectedUserIdsChange={(userIds) => onFiltersChange({ ...filters, userIds })}
      />
    </div>
  );
}
