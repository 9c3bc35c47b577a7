/*
 * Puts the download step at an address without sidebar and topbar, and names DownloadStep as the
 * export to take from the deferred import.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const onboardingDownloadRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/download",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(() => import("@/client/home/onboarding/ready/download-step"), "DownloadStep"),
});
