import type { AgentTemplatePublication, Canvas } from "@/api/types";
import type { RequestFailure } from "@/client/core/api/api-error";
import { useApiQuery } from "@/client/core/api/queries";

/** What the Marketplace has of an automation. */
export interface Publications {
  /** The automation, or a listing of which only that is known. */
  readonly canvas: Canvas;
  /** What was submitted, newest first. */
  readonly history: readonly AgentTemplatePublication[];
  /** The version that people install. */
  readonly latestApproved: AgentTemplatePublication | null;
  /** The canvas of the listing. It stays when the listing has ended. */
  readonly listingCanvasId: string | null;
  readonly isLoading: boolean;
  readonly error: RequestFailure | null;
  readonly refetch: () => unknown;
}

const NONE: readonly AgentTemplatePublication[] = [];

export function usePublications(canvas: Canvas, enabled: boolean): Publications {
  const isListing = canvas.canvas_type === "agent_template";
  const { data, isLoading, error, refetch } = useApiQuery(
    "get",
    "/canvas/{canvas_id}/agent_template_publications",
    { params: { path: { canvas_id: canvas.id } } },
    { enabled: enabled && !isListing, select: (answer) => answer.data },
  );
  return {
    canvas,
    history: data?.publications ?? NONE,
    latestApproved: data?.latest_approved ?? null,
    listingCanvasId: isListing
      ? canvas.id
      : (data?.template_canvas_id ?? canvas.published_template_canvas_id ?? null),
    isLoading,
    error,
    refetch,
  };
}
