import type { SortDirection } from "@/api/types";
import type { SortOption } from "@/client/kit/table/sort-options";

/** The address of a wiki: its first page, or the list of its pages. */
export interface WikiSearch {
  readonly view?: "pages" | undefined;
  /** The slug of the section whose pages are listed; those of all sections without it. */
  readonly section?: string | undefined;
  readonly sort_by?: (typeof wikiSortFields)[number] | undefined;
  readonly sort_direction?: SortDirection | undefined;
}

export const wikiSortFields = ["updated_at", "created_at", "title"] as const;

/** The first is the list's own order, for which nothing stands in the address. */
export const wikiSortOptions = [
  { id: "updated", label: "Last updated", sort_by: "updated_at", sort_direction: "desc" },
  { id: "newest", label: "Newest first", sort_by: "created_at", sort_direction: "desc" },
  { id: "oldest", label: "Oldest first", sort_by: "created_at", sort_direction: "asc" },
  { id: "name-asc", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
  { id: "name-desc", label: "Name Z-A", sort_by: "title", sort_direction: "desc" },
] as const satisfies readonly SortOption[];
