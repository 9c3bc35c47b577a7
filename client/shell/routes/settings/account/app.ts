/*
 * Registers the app settings page under the authenticated route; the string beside the import
 * names the export to render.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const appSettingsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/account/app",
  component: lazyPage(() => import("@/client/settings/desktop/app-settings-page"), "AppSettingsPage"),
});
