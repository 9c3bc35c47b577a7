import { createRoute } from "@tanstack/react-router";
import { StaffRouteGuard } from "@/client/shell/guards/staff-route-guard";
import { rootRoute } from "./root";

/** Around the pages of those who make Korvel. */
export const staffRoute = createRoute({
  getParentRoute: () => rootRoute,
  id: "_staff-route",
  component: StaffRouteGuard,
});
