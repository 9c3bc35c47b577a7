/*
 * Marks cached connection-dependent lists as stale when the window regains focus after having lost
 * it. The blur handler sets a ref and the focus handler reads and clears it, so neither needs a
 * render.
 */
import { type QueryFilters, useQueryClient } from "@tanstack/react-query";
import { useRef } from "react";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { connectionDependentQuery } from "@/client/core/queries/spaces";
import { useWindowFocus } from "@/client/core/ui/use-window-focus";
import { connectionListingQueries } from "./connection-listing-queries";

const DEPENDENT_QUERIES: readonly QueryFilters[] = [
  connectionListingQueries,
  { queryKey: apiQueryKey("get", "/mcp/servers") },
  { queryKey: apiQueryKey("get", "/integrations/org_connections") },
  { queryKey: apiQueryKey("get", "/event_triggers/schema") },
  { queryKey: apiQueryKey("get", "/blueprint_channel_types") },
  { queryKey: connectionDependentQuery.queryKey },
];

/** Connecting happens in other windows: whoever comes back from one sees what has become of it. */
export function useConnectionRefetch(): void {
  const queryClient = useQueryClient();
  const wasAway = useRef(false);
  useWindowFocus({
    onBlur: () => {
      wasAway.current = true;
    },
    onFocus: () => {
      // Focus without an earlier blur changes nothing, and clearing the mark keeps one absence
      // from causing more than one round of reading.
      if (!wasAway.current) return;
      wasAway.current = false;
      for (const queries of DEPENDENT_QUERIES) void queryClient.invalidateQueries(queries);
    },
  });
}
