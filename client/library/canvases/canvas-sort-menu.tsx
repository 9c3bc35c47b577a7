import { SortMenu } from "@/client/kit/table/sort-menu";
import { currentSortOption, type SortOption } from "@/client/kit/table/sort-options";
import { useCanvasListSearch } from "./search/use-canvas-list-search";

const BEST_MATCH = {
  id: "relevance",
  label: "Best match",
  sort_by: "relevance",
  sort_direction: "asc",
} as const;

/** The first is the list's own order, for which nothing stands in the address. */
const OPTIONS = [
  { id: "updated", label: "Last edited", sort_by: "updated_at", sort_direction: "desc" },
  { id: "newest", label: "Newest first", sort_by: "created_at", sort_direction: "desc" },
  { id: "oldest", label: "Oldest first", sort_by: "created_at", sort_direction: "asc" },
  { id: "name-asc", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
  { id: "name-desc", label: "Name Z-A", sort_by: "title", sort_direction: "desc" },
] as const satisfies readonly SortOption[];

/** Sorts the list; by the best match only while somebody searches. */
export function CanvasSortMenu() {
  const { search, changeSearch } = useCanvasListSearch();
  const options = search.query ? [BEST_MATCH, ...OPTIONS] : OPTIONS;
  return (
    <SortMenu
      options={options}
      value={currentSortOption(options, search)}
      onValueChange={({ sort_by, sort_direction }) =>
        changeSearch(
          // A search brings the best match first by itself.
          sort_by === "relevance"
            ? { sort_by: undefined, sort_direction: undefined }
            : { sort_by, sort_direction },
        )
      }
      analyticsIdPrefix="canvases"
      analyticsCategory="canvases"
    />
  );
}
