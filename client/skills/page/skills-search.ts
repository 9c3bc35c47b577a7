import type { SortDirection } from "@/api/types";
import { currentSortOption, type SortOption } from "@/client/kit/table/sort-options";
import type { skillsPageSearchValues } from "@/client/skills/skills-search-values";

/** The address of the page: all that decides what it shows. */
export interface SkillsPageSearch {
  /** One value is a view of its own, any other number of them shows everything. */
  readonly status?: (typeof skillsPageSearchValues.status)[number][];
  readonly sort_by?: (typeof skillsPageSearchValues.sort_by)[number];
  readonly sort_direction?: SortDirection;
  readonly query?: string;
}

type SkillsSearchChange = (search: SkillsPageSearch, options?: { readonly replace?: boolean }) => void;

export interface SkillsPageProps {
  readonly search: SkillsPageSearch;
  readonly onSearchChange: SkillsSearchChange;
}

/** The views of the page, in the order of its tabs. */
export const skillStatusOptions = [
  { value: "all", label: "All" },
  { value: "installed", label: "Installed" },
  { value: "library", label: "Organization" },
  { value: "discovery", label: "Discover" },
  { value: "builtin", label: "Built-in" },
] as const;

export type SkillStatus = (typeof skillStatusOptions)[number]["value"];

/** The order and what is searched for stay, but for what lies outside the organisation: it has a search of its own. */
export function withSkillStatus(search: SkillsPageSearch, status: SkillStatus): SkillsPageSearch {
  if (status === "discovery") return { status: [status] };
  return { ...search, status: status === "all" ? undefined : [status] };
}

/** The first is the page's own order, for which nothing stands in the address. */
export const skillSortOptions = [
  { id: "updated", label: "Last updated", sort_by: "updated_at", sort_direction: "desc" },
  { id: "install-count", label: "Most installed", sort_by: "install_count", sort_direction: "desc" },
  { id: "name-asc", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
  { id: "name-desc", label: "Name Z-A", sort_by: "title", sort_direction: "desc" },
] as const satisfies readonly SortOption[];

export function currentSkillSort(search: SkillsPageSearch) {
  return currentSortOption(skillSortOptions, search) ?? skillSortOptions[0];
}
