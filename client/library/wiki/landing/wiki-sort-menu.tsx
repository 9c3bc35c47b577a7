import { useNavigate, useSearch } from "@tanstack/react-router";
import { SortMenu } from "@/client/kit/table/sort-menu";
import { currentSortOption } from "@/client/kit/table/sort-options";
import { type WikiSearch, wikiSortOptions } from "./wiki-search";

/** Chooses how the pages of a wiki are sorted. */
export function WikiSortMenu() {
  const navigate = useNavigate();
  const search: WikiSearch = useSearch({ strict: false });
  return (
    <SortMenu
      options={wikiSortOptions}
      value={currentSortOption(wikiSortOptions, search)}
      onValueChange={({ id, sort_by, sort_direction }) => {
        const sort = id === "updated" ? {} : { sort_by, sort_direction };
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
