/*
 * Registers the data exports page under administrationRoute. Its page module is kept with the
 * account settings, despite the admin address.
 */
import { createRoute } from "@tanstack/react-router";
import { administrationRoute } from "@/client/shell/routes/layouts/administration";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const adminExportsRoute = createRoute({
  getParentRoute: () => administrationRoute,
  path: "/settings/admin/exports",
  component: lazyPage(() => import("@/client/settings/account/exports/data-exports-page"), "DataExportsPage"),
});
