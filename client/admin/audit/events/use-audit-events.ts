import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import type { AuditEventFilters } from "@/client/admin/audit/filters/audit-events-filter-bar";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import type { DateRange } from "@/client/kit/filters/date-range";
import { useTurnedPages } from "@/client/kit/lists/use-turned-pages";

const auditEventsPageSize = 10;

interface AuditEventsOptions {
  readonly pageSize?: number;
  /** Only events that tell of this secret. */
  readonly secretId?: string;
}

/** The events that fit, a page at a time. Pages that were read once are turned to without asking again. */
export function useAuditEvents(
  filters: AuditEventFilters,
  defaultRange: Required<DateRange>,
  { pageSize = auditEventsPageSize, secretId }: AuditEventsOptions = {},
) {
  const queryClient = useQueryClient();
  const events = useApiInfiniteQuery(
    "get",
    "/audit/events",
    {
      params: {
        query: {
          limit: pageSize,
          order: "desc",
          start_time: filters.sentAtFrom ?? defaultRange.from,
          end_time: filters.sentAtTo ?? defaultRange.to,
          event_type: filters.eventTypes.length > 0 ? [...filters.eventTypes] : undefined,
          secret_id: secretId,
          user_id: filters.userIds.length > 0 ? [...filters.userIds] : undefined,
        },
      },
    },
    { staleTime: Number.POSITIVE_INFINITY },
  );
  // Who comes back to the page wants to see what happened meanwhile.
  useEffect(
    () => () =>
      queryClient.removeQueries({ queryKey: apiQueryKey("get", "/audit/events"), type: "inactive" }),
    [queryClient],
  );

  const pages = events.data?.pages ?? [];
  return {
    ...useTurnedPages(events),
    isLoading: events.isLoading,
    error: events.error,
    isRetrying: events.isFetching,
    /** Reads again only what couldn't be read. */
    retry: () => void (events.isFetchNextPageError ? events.fetchNextPage() : events.refetch()),
    pageSize,
    loadedTotal: pages.reduce((total, page) => total + page.data.length, 0),
  };
}
