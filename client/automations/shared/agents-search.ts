import { useSearch } from "@tanstack/react-router";
import type { CanvasListSortField, SortDirection } from "@/api/types";
import { useChangeSearch } from "@/client/core/navigation/use-change-search";

export type AgentStatus = "active" | "draft";

/** The address of a list of automations: all that decides what it shows. */
export interface AgentsSearch {
  /** The dialog that creates an automation is open. */
  create?: true;
  /** Everybody's automations. Without it a person sees their own. */
  view?: "all";
  status?: AgentStatus[];
  sort_by?: CanvasListSortField;
  sort_direction?: SortDirection;
  query?: string;
  creator_id?: string;
  /** "organization", "public" and ids of people. */
  shared_with?: string[];
}

/** What the address says, and what changes it. */
export function useAgentsSearch() {
  const search: AgentsSearch = useSearch({ strict: false });
  const changeSearch = useChangeSearch<AgentsSearch>();
  return {
    search,
    replaceSearch: (next: AgentsSearch) => changeSearch(() => next),
    changeSearch: (change: AgentsSearch) => changeSearch(change),
    /** The best match comes first, unless somebody has chosen otherwise. An empty text ends the search and its order. */
    searchFor: (text: string) =>
      changeSearch(({ query: _, sort_by, sort_direction, ...others }) =>
        text.trim()
          ? {
              ...others,
              query: text,
              sort_by: sort_by ?? "relevance",
              sort_direction: sort_direction ?? "asc",
            }
          : others,
      ),
  };
}
