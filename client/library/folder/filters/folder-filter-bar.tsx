import { Button } from "@/client/kit/buttons/button";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { useFolderSearch } from "@/client/library/folder/use-folder-search";
import { FolderDateFilter } from "./folder-date-filter";
import { FolderSortMenu } from "./folder-sort-menu";
import { FolderTabSelector } from "./folder-tab-selector";
import { FolderViewFilter } from "./folder-view-filter";

/** Chooses one of the folder's lists, and narrows and sorts it. All of it stands in the address. */
export function FolderFilterBar() {
  const { tab } = useFolderSearch().search;
  return tab === "meetings" ? <MeetingsFilterBar /> : <CanvasesFilterBar />;
}

const BAND = "border-border border-y";

function CanvasesFilterBar() {
  const { search, changeSearch } = useFolderSearch();
  const { query, view = "all", created_at_from, created_at_to } = search;
  const isNarrowed = view !== "all" || Boolean(created_at_from || created_at_to);
  const searchFor = (text: string) =>
    changeSearch(
      text ? { query: text } : { query: undefined, sort_by: undefined, sort_direction: undefined },
    );
  return (
    <ListToolbar
      className={BAND}
      end={
        <>
          <FolderSortMenu />
          <ListSearchInput key="canvases" initialValue={query} onSearch={searchFor} />
        </>
      }
    >
      <FolderTabSelector />
      <FolderDateFilter />
      <FolderViewFilter />
      {isNarrowed && (
        <ClearAllButton
          analyticsId="folder-canvases-clear-all-filters"
          onClick={() =>
            changeSearch({ view: undefined, created_at_from: undefined, created_at_to: undefined })
          }
        />
      )}
    </ListToolbar>
  );
}

function MeetingsFilterBar() {
  const { search, changeSearch, replaceSearch } = useFolderSearch();
  const { tab, query, created_at_from, created_at_to } = search;
  return (
    <ListToolbar
      className={BAND}
      end={
        <ListSearchInput
          key="meetings"
          placeholder="Search meetings..."
          initialValue={query}
          onSearch={(text) => changeSearch({ query: text || undefined })}
        />
      }
    >
      <FolderTabSelector />
      <FolderDateFilter />
      {(query || created_at_from || created_at_to) && (
        <ClearAllButton
          analyticsId="folder-meetings-clear-all-filters"
          onClick={() => replaceSearch({ tab })}
        />
      )}
    </ListToolbar>
  );
}

function ClearAllButton(props: { readonly analyticsId: string; readonly onClick: () => void }) {
  return (
    <Button {...props} variant="ghost" size="compact" analyticsCategory="folders">
      Clear all
    </Button>
  );
}
