/*
 * Offers the orders for the list of automations and keeps the choice in the address through
 * useAgentsSearch, so the component holds no state of its own. Options and address share the two
 * fields sort_by and sort_direction, which lets currentSortOption work out the chosen option from
 * the search.
 */
import { useAgentsSearch } from "@/client/automations/shared/agents-search";
import { SortMenu } from "@/client/kit/table/sort-menu";
import { currentSortOption, type SortOption } from "@/client/kit/table/sort-options";

/** The first is the list's own order, for which nothing stands in the address. */
const agentSortOptions = [
  { id: "updated", label: "Last updated", sort_by: "updated_at", sort_direction: "desc" },
  { id: "newest", label: "Newest first", sort_by: "created_at", sort_direction: "desc" },
  { id: "oldest", label: "Oldest first", sort_by: "created_at", sort_direction: "asc" },
  { id: "name-asc", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
  { id: "name-desc", label: "Name Z-A", sort_by: "title", sort_direction: "desc" },
] as const satisfies readonly SortOption[];

export function AgentSortMenu() {
  const { search, changeSearch } = useAgentsSearch();
  // Choosing "updated" clears both fields instead of writing them, while "oldest", for example,
  // writes created_at and asc.
  return (
    <SortMenu
      options={agentSortOptions}
      value={currentSortOption(agentSortOptions, search)}
      onValueChange={({ id, sort_by, sort_direction }) =>
        changeSearch(
          id === "updated" ? { sort_by: undefined, sort_direction: undefined } : { sort_by, sort_direction },
        )
      }
      analyticsIdPrefix="agents"
      analyticsCategory="agents"
      labelClassName="max-lg:hidden"
    />
  );
}
