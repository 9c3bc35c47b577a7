/*
 * Translates between the filters in a page's address and the query that lists runs. The sort
 * options serve both ways: `sortChange` turns a chosen one into address values, and `runsRequest`
 * finds it again from them. Filters that aren't set remain undefined.
 */
import type { ApiParameters } from "@/client/core/api/operations";
import { currentSortOption, type SortOption } from "@/client/kit/table/sort-options";
import type { AgentRunFilters } from "./run-search";

/** The first is the list's own order, for which nothing stands in the address. */
export const runSortOptions = [
  { id: "newest", label: "Newest first", sort_by: "created_at", sort_direction: "desc" },
  { id: "oldest", label: "Oldest first", sort_by: "created_at", sort_direction: "asc" },
  { id: "updated", label: "Last updated", sort_by: "updated_at", sort_direction: "desc" },
  { id: "name-asc", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
  { id: "name-desc", label: "Name Z-A", sort_by: "title", sort_direction: "desc" },
] as const satisfies readonly SortOption[];

export type RunSortOption = (typeof runSortOptions)[number];

export function sortChange({ id, sort_by, sort_direction }: RunSortOption): AgentRunFilters {
  // The default order clears both keys, so that it leaves the address without them.
  return id === "newest" ? { sort_by: undefined, sort_direction: undefined } : { sort_by, sort_direction };
}

export function hasActiveFilter({
  workflow_id,
  status = [],
  created_at_from,
  created_at_to,
  view,
  query,
}: AgentRunFilters): boolean {
  // Sorting doesn't count as a filter, nor does an empty list of statuses.
  return status.length > 0 || Boolean(workflow_id || created_at_from || created_at_to || view || query);
}

/** All of them gone; the order stays. */
export const NO_FILTERS: AgentRunFilters = {
  workflow_id: undefined,
  status: undefined,
  created_at_from: undefined,
  created_at_to: undefined,
  view: undefined,
  query: undefined,
};

export type RunsQuery = NonNullable<NonNullable<ApiParameters<"get", "/canvas/">["params"]>["query"]>;

const PAGE_SIZE = 50;

/** What the service is asked for to list an automation's runs, or without one those of all. */
export function runsRequest(agentId: string | undefined, filters: AgentRunFilters) {
  // `workflow_id` matters only without an `agentId`, since a single automation's list is already
  // narrowed to it.
  const { workflow_id, status, created_at_from, created_at_to, view = "all", query } = filters;
  // Falls back to newest first when the filters match none of the options.
  const { sort_by, sort_direction } = currentSortOption(runSortOptions, filters) ?? runSortOptions[0];
  return {
    ...(agentId ? { blueprint_id: agentId } : runsOfMany(workflow_id)),
    folder_id: "all",
    size: PAGE_SIZE,
    run_status: status?.length ? [...status] : undefined,
    created_at_from,
    created_at_to,
    view,
    query,
    sort_by,
    sort_direction,
  } satisfies RunsQuery;
}

/**
 * Without one blueprint to go by, the canvas types restrict the list to runs. The ids are copied,
 * so the request doesn't share its array with the filters.
 */
function runsOfMany(automationIds: readonly string[] | undefined): RunsQuery {
  return {
    canvas_type: ["workflow_run", "korvel_coding_agent_run"],
    workflow_id: automationIds && [...automationIds],
  };
}
