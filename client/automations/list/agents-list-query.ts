import type { AgentsSearch } from "@/client/automations/shared/agents-search";
import type { ApiParameters } from "@/client/core/api/operations";
import { apiInfiniteQueryOptions } from "@/client/core/api/queries";

const PAGE_SIZE = 50;

/** The pages of the list that an address asks for. */
export function agentsListQueryOptions(search: AgentsSearch) {
  return apiInfiniteQueryOptions("get", "/canvas/", { params: { query: buildAgentsListRequest(search) } });
}

/** What the service is asked for to show a list of automations. */
export function buildAgentsListRequest(search: AgentsSearch) {
  const { view = "created", query, status = [], creator_id, shared_with = [] } = search;
  return {
    view,
    canvas_type: ["agent"],
    folder_id: "all",
    fields: ["agent_run_stats"],
    size: PAGE_SIZE,
    sort_by: search.sort_by ?? (query ? "relevance" : "updated_at"),
    sort_direction: search.sort_direction ?? (query ? "asc" : "desc"),
    // Both together are all there are.
    blueprint_enabled: status.length === 1 ? status[0] === "active" : undefined,
    query: query || undefined,
    creator_id,
    shared_with: shared_with.length > 0 ? shared_with : undefined,
  } satisfies NonNullable<ApiParameters<"get", "/canvas/">["params"]>["query"];
}

/** Whether the list leaves out some of what it would show otherwise. */
export function isNarrowed({ view, query, status, creator_id, shared_with }: AgentsSearch): boolean {
  return Boolean(view || query || status?.length || creator_id || shared_with?.length);
}
