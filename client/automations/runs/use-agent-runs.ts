import { keepPreviousData } from "@tanstack/react-query";
import { HEALTH_WINDOW_SIZE } from "@/client/automations/health/run-health";
import { keepSameParts } from "@/client/core/api/keep-same-parts";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { type RunsQuery, runsRequest } from "./run-filters";
import type { AgentRunFilters } from "./run-search";
import { type BlueprintRun, hasInProgressRun, isListedRun } from "./run-status";

/** While something happens people watch it; else a run that begins by itself may show a little later. */
const BUSY_INTERVAL_MS = 5_000;
const QUIET_INTERVAL_MS = 30_000;

/** The runs of an automation, or without one of all, that fit the filters, page by page. */
export function useAgentRuns(agentId: string | undefined, filters: AgentRunFilters) {
  return useRunPages(runsRequest(agentId, filters));
}

/** The newest runs, whatever the list beside them is narrowed to. */
export function useNewestRuns(agentId: string): readonly BlueprintRun[] | undefined {
  const { data } = useRunPages({
    blueprint_id: agentId,
    folder_id: "all",
    size: HEALTH_WINDOW_SIZE,
    view: "all",
    sort_by: "created_at",
    sort_direction: "desc",
  });
  return data;
}

function useRunPages(query: RunsQuery) {
  return useApiInfiniteQuery(
    "get",
    "/canvas/",
    { params: { query } },
    {
      placeholderData: keepPreviousData,
      refetchInterval: ({ state }) =>
        hasInProgressRun(state.data?.pages) ? BUSY_INTERVAL_MS : QUIET_INTERVAL_MS,
      select: listRuns,
      structuralSharing: keepSameParts,
    },
  );
}

/** A run may come twice when another one began between two pages. */
function listRuns({ pages }: { readonly pages: readonly { readonly data: readonly BlueprintRun[] }[] }) {
  const runs = pages.flatMap(({ data }) => data).filter(isListedRun);
  return [...new Map(runs.map((run) => [run.id, run])).values()];
}
