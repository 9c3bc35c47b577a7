/*
 * Registers the step for inviting coworkers, free of sidebar and topbar, with its page behind a
 * deferred import.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const inviteCoworkersRoute = createRoute({
  // Must agree with route-tree.ts, which lists this route under the same parent.
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/invite-coworkers",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(
    () => import("@/client/home/onboarding/invite/invite-coworkers-step"),
    "InviteCoworkersStep",
  ),
});
