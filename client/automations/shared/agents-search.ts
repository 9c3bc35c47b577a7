import { useNavigate, useSearch } from "@tanstack/react-router";
import type { CanvasListSortField, SortDirection } from "@/api/types";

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

/** What the address says. It changes in place: the way back leads out of the list. */
export function useAgentsSearch() {
  const navigate = useNavigate();
  const search: AgentsSearch = useSearch({ strict: false });
  const write = (next: (current: AgentsSearch) => AgentsSearch) =>
    void navigate({ to: ".", search: next as never, replace: true });
  return {
    search,
    replaceSearch: (next: AgentsSearch) => write(() => next),
    // Two controls may change the address before it is drawn again.
    changeSearch: (change: AgentsSearch) => write((current) => ({ ...current, ...change })),
    /** The best match comes first, unless somebody has chosen otherwise. An empty text ends the search and its order. */
    searchFor: (text: string) =>
      write(({ query: _, sort_by, sort_direction, ...others }) =>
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
