import { createRoute } from "@tanstack/react-router";
import { canvasRoute } from "./canvas";

/** The same page: the title makes the address readable, and nothing else. */
export const titledCanvasRoute = createRoute({
  getParentRoute: () => canvasRoute,
  path: "$canvasTitle",
  component: () => null,
});
