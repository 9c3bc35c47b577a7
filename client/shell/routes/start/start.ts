import { createRoute } from "@tanstack/react-router";
import { rootRoute } from "@/client/shell/routes/layouts/root";
import { IndexRoutePage } from "@/client/shell/session/index-route-page";

export const startRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/",
  component: IndexRoutePage,
});
