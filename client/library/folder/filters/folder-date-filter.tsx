import { DateRangeFilter } from "@/client/library/controls/date-range/date-range-filter";
import { useFolderSearch } from "@/client/library/folder/use-folder-search";

/** Narrows the folder's lists to some days. */
export function FolderDateFilter() {
  const { search, changeSearch } = useFolderSearch();
  return (
    <DateRangeFilter
      from={search.created_at_from}
      to={search.created_at_to}
      onChange={({ from, to }) => changeSearch({ created_at_from: from, created_at_to: to })}
      analyticsIdPrefix="folder-date-filter"
      analyticsCategory="folders"
    />
  );
}
