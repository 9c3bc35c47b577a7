import { getRouteApi } from "@tanstack/react-router";
import { CanvasDocument } from "./canvas-document";

const route = getRouteApi("/m/$canvasId");

/** The page of one canvas. */
export function CanvasPage() {
  const { canvasId } = route.useParams();
  return <CanvasDocument key={canvasId} canvasId={canvasId} />;
}
