/*
 * Reads the sort order of the wiki's pages from the address, shows it in a menu and writes a new
 * choice back there, so that no order is kept in the component itself.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { SortMenu } from "@/client/kit/table/sort-menu";
import { currentSortOption, type SortOption } from "@/client/kit/table/sort-options";
import type { WikiSearch } from "./wiki-search";

/** The first is the list's own order, for which nothing stands in the address. */
const OPTIONS = [
  { id: "updated", label: "Last updated", sort_by: "updated_at", sort_direction: "desc" },
  { id: "newest", label: "Newest first", sort_by: "created_at", sort_direction: "desc" },
  { id: "oldest", label: "Oldest first", sort_by: "created_at", sort_direction: "asc" },
  { id: "name-asc", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
  { id: "name-desc", label: "Name Z-A", sort_by: "title", sort_direction: "desc" },
] as const satisfies readonly SortOption[];

/** Chooses how the pages of a wiki are sorted. */
export function WikiSortMenu() {
  const navigate = useNavigate();
  const search: WikiSearch = useSearch({ strict: false });
  return (
    <SortMenu
      options={OPTIONS}
      value={currentSortOption(OPTIONS, search)}
      onValueChange={({ id, sort_by, sort_direction }) => {
        // The list's own order contributes no sort fields, so going back to it leaves a plain
        // address.
        const sort = id === "updated" ? {} : { sort_by, sort_direction };
        // Both sort fields are blanked before the choice is spread over them, since the copied
        // search may still hold the former order. Replacing keeps changes of order out of the
        // browser's history.
        void navigate({
          to: ".",
          search: { ...search, sort_by: undefined, sort_direction: undefined, ...sort },
          replace: true,
        });
      }}
      analyticsIdPrefix="wiki"
      analyticsCategory="wiki"
    />
  );
}
