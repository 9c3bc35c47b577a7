import { SortMenu } from "@/client/kit/table/sort-menu";
import { currentSortOption } from "@/client/kit/table/sort-options";
import { folderSortOptions, sortSearch } from "@/client/library/folder/folder-search";
import { useFolderSearch } from "@/client/library/folder/use-folder-search";

/** Chooses how the folder's canvases are sorted. Headers of the table do so, too. */
export function FolderSortMenu() {
  const { search, changeSearch } = useFolderSearch();
  const options = folderSortOptions(search);
  return (
    <SortMenu
      options={options}
      value={currentSortOption(options, search)}
      onValueChange={(option) => changeSearch(sortSearch(option))}
      analyticsIdPrefix="folder-canvases"
      analyticsCategory="folders"
      className="mr-0"
    />
  );
}
