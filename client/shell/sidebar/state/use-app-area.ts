import { useQuery } from "@tanstack/react-query";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { type AppArea, canvasIdOfPath, getAppArea } from "./app-area";

/** The area of a page. Nothing while a canvas's page loads the canvas, which may belong to the wiki. */
export function useAppArea(path: string): AppArea | undefined {
  const canvasId = canvasIdOfPath(path);
  // The page asks for the canvas; this only follows what comes.
  const { data: canvas } = useQuery({
    ...canvasQueryOptions(canvasId ?? ""),
    enabled: false,
    select: ({ data: { canvas_type } }) => ({ canvas_type }),
  });
  if (canvasId && !canvas) return undefined;
  return getAppArea(path, canvasId ? canvas?.canvas_type : undefined);
}
