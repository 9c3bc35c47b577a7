/*
 * Keeps the chosen folder view in the address rather than in component state: the hook reads it
 * from the search parameters, and picking an entry navigates, which brings the new value back
 * through the same hook. Tabs and dropdown menu are both drawn from the same entries, value and
 * handler, and container query classes show one of them at a time.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import { FilterTabs } from "@/client/kit/table/filter-tabs";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import { FOLDER_LIST_VIEWS, type FolderListView, readFoldersSearch } from "./folder-list-view";

/** The view that the address names. */
export function useFolderListView(): FolderListView {
  // Not strict, so the hook isn't bound to one route. An address without a view counts as "all".
  return useSearch({ strict: false, select: (search) => readFoldersSearch(search).view ?? "all" });
}

/** Narrows the list of folders: by a row of tabs or, where those don't fit, by a menu. */
export function FolderViewFilter() {
  const navigate = useNavigate();
  const view = useFolderListView();
  const label = FOLDER_LIST_VIEWS.find(({ value }) => value === view)?.label ?? "";
  const choose = (next: FolderListView) => {
    if (next === view) return;
    // "all" is written as no parameter: "private" gives /folders?view=private, "all" gives plain
    // /folders. Replacing the history entry keeps the back button from stepping through former
    // filters.
    void navigate({ to: "/folders", search: next === "all" ? {} : { view: next }, replace: true });
  };
  return (
    <>
      <FilterTabs
        items={FOLDER_LIST_VIEWS}
        value={view}
        onValueChange={choose}
        analyticsIdPrefix="folders-view-filter"
        aria-label="Filter folders"
        className="-ml-2 @max-lg:hidden"
      />
      <DropdownMenu>
        <DropdownMenuTrigger
          analyticsId="folders-view-filter-trigger"
          render={
            <FilterTriggerButton
              prefix="Show:"
              value={label}
              truncateValue
              active={view !== "all"}
              aria-label={`Filter folders: ${label}`}
              analyticsId="folders-view-filter-button"
              className="@lg:hidden"
            />
          }
        />
        <DropdownMenuContent align="start">
          <DropdownMenuRadioGroup value={view} onValueChange={choose}>
            {FOLDER_LIST_VIEWS.map((each) => (
              <DropdownMenuRadioItem key={each.value} value={each.value}>
                {each.label}
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
        </DropdownMenuContent>
      </DropdownMenu>
    </>
  );
}
