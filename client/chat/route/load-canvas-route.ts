import { CancelledError, type QueryClient } from "@tanstack/react-query";
import { notFound, redirect } from "@tanstack/react-router";
import type { Canvas } from "@/api/types";
import { canvasAccessNotAllowed, canvasNotFound } from "@/client/core/api/access-error";
import { isCanvasAccessNotAllowedError, isNotFoundError } from "@/client/core/api/api-error";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { entityLabels } from "@/client/core/format/nouns";
import { canvasQueryOptions } from "@/client/core/queries/canvases";

interface CanvasRouteRequest {
  readonly canvasId: string;
  readonly queryCache: QueryClient;
  /** Whether the canvas was opened at an automation's address. */
  readonly isWorkflowRoute: boolean;
}

/** Ends when the canvas's page may be shown; fails with a redirect or with what its not-found screen goes by. */
export async function loadCanvasRoute({ canvasId, queryCache, isWorkflowRoute }: CanvasRouteRequest) {
  const canvas = await loadCanvas(canvasId, queryCache, isWorkflowRoute);
  const isAutomation = isAutomationCanvasType(canvas);
  if (isAutomation === isWorkflowRoute) return;
  const kept = { search: true, hash: true, state: true, replace: true } as const;
  throw isAutomation
    ? redirect({ to: "/a/$workflowId", params: { workflowId: canvasId }, ...kept })
    : redirect({ to: "/m/$canvasId", params: { canvasId }, ...kept });
}

async function loadCanvas(id: string, queryCache: QueryClient, isWorkflowRoute: boolean): Promise<Canvas> {
  const routeId = isWorkflowRoute ? "/a/$workflowId" : "/m/$canvasId";
  try {
    return (await queryCache.ensureQueryData(canvasQueryOptions(id))).data;
  } catch (error) {
    // A view that only followed the canvas has gone, and took the running request with it.
    if (error instanceof CancelledError) return loadCanvas(id, queryCache, isWorkflowRoute);
    if (isCanvasAccessNotAllowedError(error)) throw notFound({ routeId, data: canvasAccessNotAllowed(id) });
    if (!isNotFoundError(error)) throw error;
    const label = isWorkflowRoute ? entityLabels.automation : entityLabels.canvas;
    throw notFound({ routeId, data: canvasNotFound(label) });
  }
}
