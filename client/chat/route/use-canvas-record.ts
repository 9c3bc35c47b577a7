import { type UseQueryResult, useQuery } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import type { ApiAnswer } from "@/client/core/api/operations";
import { canvasQueryOptions, JUST_LOADED_MS } from "@/client/core/queries/canvases";

/** A canvas without its text, which changes with every key that somebody presses in the document. */
export function useCanvasRecord(canvasId: string | undefined): UseQueryResult<Canvas> {
  return useQuery({
    ...canvasQueryOptions(canvasId ?? ""),
    enabled: canvasId !== undefined,
    staleTime: JUST_LOADED_MS,
    select: withoutText,
  });
}

function withoutText({ data: { content: _, ...canvas } }: ApiAnswer<"get", "/canvas/{canvas_id}">): Canvas {
  return canvas;
}
