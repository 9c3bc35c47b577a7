/*
 * Forwards the bare settings address to the profile page.
 */
import { createRoute, redirect } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const settingsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/",
  beforeLoad: () => {
    // Without replace, Back would return here and be redirected forward again.
    throw redirect({ to: "/settings/account/profile", replace: true });
  },
});
