import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import { useFolderSearch } from "@/client/library/folder/use-folder-search";

const TABS = [
  { value: "canvases", label: "All canvases" },
  { value: "meetings", label: "Meetings" },
] as const;

/** Chooses between the folder's lists. What narrowed the one doesn't narrow the other. */
export function FolderTabSelector() {
  const { search, replaceSearch } = useFolderSearch();
  const { tab = "canvases" } = search;
  const choose = (next: string) => {
    if (next !== tab) replaceSearch(next === "meetings" ? { tab: next } : {});
  };
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        analyticsId="folder-tab-selector"
        analyticsCategory="folders"
        render={
          <FilterTriggerButton
            value={TABS.find(({ value }) => value === tab)?.label}
            active={false}
            analyticsId="folder-tab-selector-button"
            analyticsCategory="folders"
          />
        }
      />
      <DropdownMenuContent align="start">
        <DropdownMenuRadioGroup value={tab} onValueChange={choose}>
          {TABS.map(({ value, label }) => (
            <DropdownMenuRadioItem
              key={value}
              value={value}
              analyticsId={`folder-tab-${value}`}
              analyticsCategory="folders"
            >
              {label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
