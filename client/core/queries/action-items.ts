import { apiQueryOptions } from "@/client/core/api/queries";

/** The action items that stand below a canvas's text. */
export function canvasActionItemsQueryOptions(canvasId: string) {
  return apiQueryOptions("get", "/canvas/{canvas_id}/action_items", {
    params: { path: { canvas_id: canvasId } },
  });
}
