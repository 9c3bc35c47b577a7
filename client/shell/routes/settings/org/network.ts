/*
 * Registers the network settings page under the authenticated route; its module shares a folder
 * with the sandbox settings of the computer address.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const orgNetworkRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/network",
  component: lazyPage(
    () => import("@/client/admin/restrictions/network/network-settings-page"),
    "NetworkSettingsPage",
  ),
});
