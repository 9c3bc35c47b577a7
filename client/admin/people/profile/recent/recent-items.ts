import type { CanvasType } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";

const SHOWN_ITEMS = 5;

/** What somebody made, the latest first: the same in the lists that show all of it. */
export function madeBy(userId: string) {
  return { view: "all", creator_id: userId, sort_by: "updated_at", sort_direction: "desc" } as const;
}

/** The last of it that the viewer may open. */
export function useRecentItems(userId: string, canvasTypes?: CanvasType[]) {
  return useApiQuery("get", "/canvas/", {
    params: {
      query: {
        ...madeBy(userId),
        size: SHOWN_ITEMS,
        folder_id: "all",
        ...(canvasTypes && { canvas_type: canvasTypes }),
      },
    },
  });
}
