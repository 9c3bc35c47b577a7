import { useQueryClient } from "@tanstack/react-query";
import { useNavigate, useSearch } from "@tanstack/react-router";
import { useSession } from "@/client/core/session/session";
import { canvasListQueryOptions } from "./canvas-list-query";
import { type CanvasListSearch, resolveCanvasListCreator } from "./canvas-list-search";

/** What the address of the list of canvases says. It changes in place: the way back leads out of the list. */
export function useCanvasListSearch() {
  const navigate = useNavigate();
  const queryClient = useQueryClient();
  const search: CanvasListSearch = useSearch({ strict: false });
  const currentUserId = useSession().user?.id;
  /** Asks for the list while the address still changes, which takes a while when many rows are on screen. */
  const prefetch = (next: CanvasListSearch) =>
    void queryClient.prefetchInfiniteQuery(canvasListQueryOptions(next, currentUserId));
  return {
    search,
    currentUserId,
    /** Whose canvases are listed, if it's one person's. */
    creatorId: resolveCanvasListCreator(search, currentUserId),
    replaceSearch(next: CanvasListSearch) {
      prefetch(next);
      void navigate({ to: "/canvases", search: next, replace: true });
    },
    changeSearch(change: CanvasListSearch) {
      prefetch({ ...search, ...change });
      // Two controls may change the address before it is drawn again.
      void navigate({
        to: "/canvases",
        search: (current) => ({ ...(current as CanvasListSearch), ...change }),
        replace: true,
      });
    },
  };
}
