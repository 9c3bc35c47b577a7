import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import { type FolderPageSearch, folderCreatorViewOptions } from "@/client/library/folder/folder-search";
import { useFolderSearch } from "@/client/library/folder/use-folder-search";

/** Narrows the folder's canvases to one's own. */
export function FolderViewFilter() {
  const { search, changeSearch } = useFolderSearch();
  const { view = "all" } = search;
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        analyticsId="folder-canvases-view-filter-trigger"
        analyticsCategory="folders"
        render={
          <FilterTriggerButton
            value={folderCreatorViewOptions.find(({ value }) => value === view)?.chipLabel}
            active={view !== "all"}
            analyticsId="folder-canvases-view-filter-button"
            analyticsCategory="folders"
          />
        }
      />
      <DropdownMenuContent align="start">
        <DropdownMenuRadioGroup
          value={view}
          onValueChange={(next: NonNullable<FolderPageSearch["view"]>) => changeSearch({ view: next })}
        >
          {folderCreatorViewOptions.map(({ value, label }) => (
            <DropdownMenuRadioItem key={value} value={value}>
              {label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
