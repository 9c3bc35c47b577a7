import { useApiInfiniteQuery } from "@/client/core/api/queries";

/** Fills the list of a large window; each version comes with its whole text. */
const PAGE_SIZE = 15;

interface CanvasHistoryOptions {
  readonly size?: number;
  readonly enabled?: boolean;
}

/** The stored versions of a canvas's text, newest first. */
export function useCanvasHistory(
  canvasId: string,
  { size = PAGE_SIZE, enabled = true }: CanvasHistoryOptions = {},
) {
  const params = { path: { canvas_id: canvasId }, query: { size } };
  // People write while nobody looks at the history.
  return useApiInfiniteQuery(
    "get",
    "/canvas/{canvas_id}/history",
    { params },
    { enabled, refetchOnMount: "always" },
  );
}
