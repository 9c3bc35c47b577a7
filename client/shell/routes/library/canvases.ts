/*
 * Serves the list of canvases at `/canvases/` inside the signed-in layout, with a validated
 * search; `/memos` and the palette's saved views lead here too.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateCanvasesSearch } from "@/client/shell/routes/search/validate-canvases-search";

export const canvasesRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/canvases/",
  validateSearch: validateCanvasesSearch,
  component: lazyPage(() => import("@/client/library/canvases/canvases-page"), "CanvasesPage"),
});
