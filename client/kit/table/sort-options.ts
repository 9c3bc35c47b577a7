import type { SortDirection } from "@/api/types";

/** One way to sort a list, with what the list's address and request say for it. */
export interface SortOption {
  readonly id: string;
  readonly label: string;
  readonly sort_by: string;
  readonly sort_direction: SortDirection;
}

/** How a list is sorted, as its address says; both empty when nobody chose. */
export interface SortSearch {
  readonly sort_by?: string | undefined;
  readonly sort_direction?: SortDirection | undefined;
}

/** The option that the address names, else the default one, which the address leaves out. */
export function currentSortOption<Option extends SortOption>(
  options: readonly Option[],
  { sort_by, sort_direction }: SortSearch,
  defaultOption: Option | undefined = options[0],
): Option | undefined {
  return (
    options.find((option) => option.sort_by === sort_by && option.sort_direction === sort_direction) ??
    defaultOption
  );
}
