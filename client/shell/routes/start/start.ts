/*
 * Registers the start address under the root route. Its page is imported statically, without
 * lazyPage, so it arrives with the route.
 */
import { createRoute } from "@tanstack/react-router";
import { HIDDEN_FROM_NEWCOMERS } from "@/client/shell/routes/layouts/hidden-from-newcomers";
import { rootRoute } from "@/client/shell/routes/layouts/root";
import { IndexRoutePage } from "@/client/shell/session/index-route-page";

export const startRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/",
  staticData: HIDDEN_FROM_NEWCOMERS,
  component: IndexRoutePage,
});
