/*
 * Connects the sort menu with the address, from which the current order is read and to which a
 * choice is written.
 */
import { useAgentsSearch } from "@/client/automations/shared/agents-search";
import { SortMenu } from "@/client/kit/table/sort-menu";
import { currentSortOption } from "@/client/kit/table/sort-options";
import { TEMPLATES_CATEGORY } from "@/client/things/publication/install/templates-category";
import { DEFAULT_SORT, marketplaceSortOptions, sortSearch } from "./marketplace-search";

export function MarketplaceSortMenu() {
  // An order without an entry, such as relevance, shows as DEFAULT_SORT. sortSearch needs the
  // query, which decides whether "Last updated" must be spelled out.
  const { search, changeSearch } = useAgentsSearch();
  return (
    <SortMenu
      options={marketplaceSortOptions}
      value={currentSortOption(marketplaceSortOptions, search, DEFAULT_SORT)}
      onValueChange={(option) => changeSearch(sortSearch(option, search.query))}
      analyticsIdPrefix="agents-library"
      analyticsCategory={TEMPLATES_CATEGORY}
      labelClassName="max-lg:hidden"
    />
  );
}
