import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const canvasesRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/canvases/",
  staticData: { placeholder: "Canvases" },
  component: PlaceholderPage,
});
