import { useNavigate, useSearch } from "@tanstack/react-router";
import { useSession } from "@/client/core/session/session";
import { type CanvasListSearch, resolveCanvasListCreator } from "./canvas-list-search";

/** What the address of the list of canvases says. It changes in place: the way back leads out of the list. */
export function useCanvasListSearch() {
  const navigate = useNavigate();
  const search: CanvasListSearch = useSearch({ strict: false });
  const currentUserId = useSession().user?.id;
  return {
    search,
    currentUserId,
    /** Whose canvases are listed, if it's one person's. */
    creatorId: resolveCanvasListCreator(search, currentUserId),
    replaceSearch: (next: CanvasListSearch) =>
      void navigate({ to: "/canvases", search: next, replace: true }),
    changeSearch: (change: CanvasListSearch) =>
      // Two controls may change the address before it is drawn again.
      void navigate({
        to: "/canvases",
        search: (current) => ({ ...(current as CanvasListSearch), ...change }),
        replace: true,
      }),
  };
}
