/*
 * Registers the profile settings page. The bare /settings/ address redirects to this path, so the
 * two have to change together.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const profileSettingsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/account/profile",
  component: lazyPage(
    () => import("@/client/settings/account/profile/profile-settings-page"),
    "ProfileSettingsPage",
  ),
});
