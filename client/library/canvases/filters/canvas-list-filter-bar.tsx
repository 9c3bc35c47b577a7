import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { Separator } from "@/client/kit/basics/separator";
import { Button } from "@/client/kit/buttons/button";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { CanvasSortMenu } from "@/client/library/canvases/canvas-sort-menu";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { AddCanvasFilterMenu } from "./add-canvas-filter-menu";
import { CanvasFilterChip } from "./canvas-filter-chip";
import {
  activeCanvasFilters,
  type CanvasFilterKind,
  canvasFilterKinds,
  withoutFilters,
} from "./canvas-filter-kinds";

interface CanvasListFilterBarProps {
  /** Whether the list is read anew. */
  readonly isFetching: boolean;
  /** What keeps the list's state as a view, if there is anything to keep. */
  readonly saveControls: ReactNode;
}

/** Searches, narrows and sorts the list of canvases. */
export function CanvasListFilterBar({ isFetching, saveControls }: CanvasListFilterBarProps) {
  const { search, creatorId, currentUserId, changeSearch, replaceSearch } = useCanvasListSearch();
  const searchField = useSearchFieldOnDemand();
  const addFilterButton = useRef<HTMLButtonElement>(null);
  const [addedFilter, setAddedFilter] = useState<CanvasFilterKind>();
  const active = activeCanvasFilters(search, creatorId);
  const { query, saved_view_id: openView = creatorId === currentUserId ? "my" : "all" } = search;
  const isNarrowed = Boolean(query?.trim()) || active.size > 0;

  const searchFor = (text: string) =>
    changeSearch(
      text.trim() ? { query: text } : { query: undefined, sort_by: undefined, sort_direction: undefined },
    );
  const closeAddedFilter = (isOpen: boolean) => {
    if (isOpen || !addedFilter) return;
    setAddedFilter(undefined);
    // Its chip is gone with its choices, and the keyboard would be nowhere.
    if (!active.has(addedFilter)) addFilterButton.current?.focus();
  };

  return (
    <ListToolbar
      end={
        <>
          {isNarrowed && (
            <Button
              variant="ghost"
              size="compact"
              analyticsId="canvases-clear-all-filters"
              analyticsCategory="canvases"
              onClick={() => replaceSearch(withoutFilters(search))}
            >
              Clear
            </Button>
          )}
          {saveControls}
          {(isNarrowed || saveControls) && <Separator orientation="vertical" className="mx-1 h-4" />}
          <CanvasSortMenu />
        </>
      }
    >
      <ListSearchInput
        // What was just typed to search one view isn't searched for in the next.
        key={openView}
        ref={searchField}
        placeholder="Search canvases..."
        initialValue={query}
        onSearch={searchFor}
        isLoading={isFetching && Boolean(query)}
        analyticsId="canvases-query-filter-input"
        analyticsCategory="canvases"
      />
      {canvasFilterKinds.map(({ key }) => (
        <CanvasFilterChip
          key={key}
          filterKey={key}
          forceOpen={key === addedFilter}
          onForceOpenChange={closeAddedFilter}
        />
      ))}
      {active.size < canvasFilterKinds.length && (
        <AddCanvasFilterMenu
          ref={addFilterButton}
          availableFilters={canvasFilterKinds.filter(({ key }) => !active.has(key))}
          onSelect={setAddedFilter}
        />
      )}
    </ListToolbar>
  );
}

/** The field takes the keyboard once whenever the address asks for it, also while the list is on screen. */
function useSearchFieldOnDemand() {
  const { search, changeSearch } = useCanvasListSearch();
  const field = useRef<HTMLInputElement>(null);
  const isWanted = search.search === true;
  const focus = useEffectEvent(() => {
    field.current?.focus();
    changeSearch({ search: undefined });
  });
  useEffect(() => {
    if (isWanted) focus();
  }, [isWanted]);
  return field;
}
