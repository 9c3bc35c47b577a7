/*
 * Registers the Teams setup step without sidebar or topbar, and takes TeamsSetupStep by name from
 * a module whose import is deferred.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const teamsSetupRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/teams-setup",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(
    () => import("@/client/home/onboarding/chat-platform/teams-setup-step"),
    "TeamsSetupStep",
  ),
});
