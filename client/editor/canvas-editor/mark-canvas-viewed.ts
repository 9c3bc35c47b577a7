import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { apiClient } from "@/client/core/api/api-client";
import { refreshRecentCanvases } from "@/client/core/queries/canvases";

/** Tells the service that the user opened a canvas. Draws nothing. */
export function MarkCanvasViewed({ canvasId }: { readonly canvasId: string }): null {
  const queryClient = useQueryClient();
  useEffect(() => {
    const tell = async () => {
      const { error } = await apiClient.POST("/canvas/{canvas_id}/view", {
        params: { path: { canvas_id: canvasId } },
      });
      if (!error) await refreshRecentCanvases(queryClient, canvasId);
    };
    // The lists of recent canvases are out of date until the next view: nothing to trouble anybody with.
    tell().catch(() => {});
  }, [canvasId, queryClient]);
  return null;
}
