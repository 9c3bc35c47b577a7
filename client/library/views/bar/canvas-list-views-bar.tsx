/*
 * Draws a row of view pills and hands those without room to a popover. The items come from the
 * current view, the saved views and the search, and are drawn twice: in the bar and as copies in
 * an invisible layer. The hook measures both through its two refs and returns the keys that stay,
 * which splits the items between pills and popover. Pills and popover rows report a choice to the
 * same handler, which changes the search.
 */
import { useQuery } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { savedViewToSearch } from "@/client/library/views/saved-view-search";
import { savedViewsQueryOptions } from "@/client/library/views/saved-views";
import type { CanvasListView } from "@/client/library/views/use-canvas-list-view";
import { type CanvasListViewItem, canvasListViewItems } from "./canvas-list-view-items";
import { CanvasListViewPill, CanvasListViewPillMeasure } from "./canvas-list-view-pill";
import { OverflowTriggerMeasure, OverflowViewsPopover } from "./overflow-views-popover";
import { useViewPillOverflow } from "./use-view-pill-overflow";

/** The views of the list of canvases in one line. Those without room there stand in a panel at its end. */
export function CanvasListViewsBar({ view }: { readonly view: CanvasListView }) {
  const navigate = useNavigate();
  const { search, currentUserId, replaceSearch } = useCanvasListSearch();
  const { data: savedViews } = useQuery(savedViewsQueryOptions);
  // Until the saved views have arrived, an empty list takes their place.
  const items = canvasListViewItems({
    ...view,
    savedViews: savedViews?.data ?? [],
    activeId: search.saved_view_id,
    isSignedIn: currentUserId !== undefined,
  });
  const { barRef, measureRef, visibleKeys } = useViewPillOverflow(items);
  // Before the first measurement visibleKeys is undefined, so all pills count as visible and the
  // popover is absent. The hook first measures in a layout effect, so the split happens before the
  // browser paints.
  const isVisible = ({ key }: CanvasListViewItem) => visibleKeys?.includes(key) ?? true;
  const hidden = items.filter((item) => !isVisible(item));

  const open = (item: CanvasListViewItem) => {
    if (item.kind === "saved") {
      void navigate({ to: "/canvases", search: savedViewToSearch(item.savedView) });
    } else {
      const creator_id = item.id === "my" ? currentUserId : undefined;
      // Passes no saved_view_id and carries over canvas_type alone from the present search. For
      // "my" the creator is the current user; otherwise creator_id is undefined.
      replaceSearch({ view: "all", creator_id, canvas_type: search.canvas_type });
    }
  };

  return (
    // The first name stands on the page's margin, its pill's edge outside.
    <nav aria-label="Views" className="relative shrink-0 px-2.5 pt-2">
      <div
        ref={barRef}
        // Cuts off what stands out: the ring of focus is drawn inside.
        className="flex min-w-0 items-center gap-1 overflow-hidden [&_button]:focus-visible:-outline-offset-2"
      >
        {items.filter(isVisible).map((item) => (
          <CanvasListViewPill key={item.key} item={item} onSelect={open} />
        ))}
        {hidden.length > 0 && <OverflowViewsPopover items={hidden} onSelect={open} />}
      </div>
      <div
        aria-hidden
        inert
        className="pointer-events-none invisible absolute inset-x-0 top-0 h-0 overflow-hidden"
      >
        <div ref={measureRef} className="flex w-max gap-1">
          {items.map((item) => (
            <CanvasListViewPillMeasure key={item.key} item={item} />
          ))}
          {items.map(({ key }, index) => (
            <OverflowTriggerMeasure key={key} count={index + 1} />
          ))}
        </div>
      </div>
    </nav>
  );
}
