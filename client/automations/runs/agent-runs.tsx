import { useSearch } from "@tanstack/react-router";
import type { RefObject } from "react";
import { useChangeSearch } from "@/client/core/navigation/use-change-search";
import { AgentRunsList } from "./agent-runs-list";
import type { AgentRunFilters } from "./run-search";
import { useAgentRuns } from "./use-agent-runs";

interface AgentRunsProps {
  /** Without it the runs of all automations are listed, with their names. */
  readonly agentId?: string;
  readonly scrollRootRef: RefObject<HTMLElement | null>;
}

/** The runs of an automation or of all, as the address of its page narrows and sorts them. */
export function AgentRuns({ agentId, scrollRootRef }: AgentRunsProps) {
  const changeFilters = useChangeSearch<AgentRunFilters>();
  const filters: AgentRunFilters = useSearch({ strict: false });
  const list = useAgentRuns(agentId, filters);
  return (
    <AgentRunsList
      isOfMany={!agentId}
      runs={list.data ?? []}
      isRunsLoading={list.isPending}
      runsError={list.error}
      isRetrying={list.isError && list.isRefetching}
      onRetry={() => void list.refetch()}
      hasNextPage={list.hasNextPage}
      isFetchingNextPage={list.isFetchingNextPage}
      fetchNextPage={list.fetchNextPage}
      filters={filters}
      onFiltersChange={changeFilters}
      scrollRootRef={scrollRootRef}
    />
  );
}
