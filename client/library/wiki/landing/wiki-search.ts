import type { SortDirection } from "@/api/types";

/** The address of a wiki: its first page, or the list of its pages. */
export interface WikiSearch {
  readonly view?: "pages" | undefined;
  /** The slug of the section whose pages are listed; those of all sections without it. */
  readonly section?: string | undefined;
  readonly sort_by?: (typeof wikiSortFields)[number] | undefined;
  readonly sort_direction?: SortDirection | undefined;
}

export const wikiSortFields = ["updated_at", "created_at", "title"] as const;
