import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef } from "react";
import type { CanvasListQuery, SavedCanvasListView } from "@/api/types";
import {
  isSameCanvasListQuery,
  normalizeCanvasListQuery,
} from "@/client/library/canvases/search/canvas-list-search";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { savedViewToSearch } from "./saved-view-search";
import { savedViewQueryOptions, savedViewsQueryOptions } from "./saved-views";

export type BuiltInCanvasListView = "my" | "all";

/** Which view the list of canvases shows, and what became of it since. */
export interface CanvasListView {
  /** The one that the list looks like, whether a saved view is open or not. */
  readonly builtIn: BuiltInCanvasListView;
  /** Of the saved view that is open, once it is known. */
  readonly saved: SavedCanvasListView | undefined;
  readonly isSavedLoading: boolean;
  /** What the list shows now, as a view would keep it. */
  readonly currentQuery: CanvasListQuery;
  /** Whether somebody changed the list since the saved view was opened. */
  readonly isDirty: boolean;
}

export function useCanvasListView(): CanvasListView {
  const { search, creatorId, currentUserId, replaceSearch } = useCanvasListSearch();
  const { saved_view_id: id = "" } = search;
  const queryClient = useQueryClient();
  const { data, isLoading } = useQuery({
    ...savedViewQueryOptions(id),
    enabled: id !== "",
    // The bar has just read all of them.
    initialData: () => {
      const view = queryClient
        .getQueryData(savedViewsQueryOptions.queryKey)
        ?.data.find((each) => each.id === id);
      return view && { data: view };
    },
  });
  const saved = data?.data;
  const currentQuery = normalizeCanvasListQuery({ ...search, creator_id: creatorId });
  const isDirty = saved !== undefined && !isSameCanvasListQuery(currentQuery, saved.query ?? {});

  // An address may be older than its view, or name nothing but the view. What is changed afterwards stays.
  const appliedIds = useRef(new Set<string>());
  const apply = useEffectEvent((view: SavedCanvasListView) => {
    if (appliedIds.current.has(view.id)) return;
    appliedIds.current.add(view.id);
    if (isDirty) replaceSearch(savedViewToSearch(view));
  });
  useEffect(() => {
    if (saved) apply(saved);
  }, [saved]);

  return {
    builtIn: creatorId !== undefined && creatorId === currentUserId ? "my" : "all",
    saved,
    isSavedLoading: isLoading,
    currentQuery,
    isDirty,
  };
}
