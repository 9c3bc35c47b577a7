/*
 * Registers the permissions step without sidebar and topbar, and hands it one checked flag from
 * the address.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, isOn, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const onboardingPermissionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/permissions",
  // This step listens to setupOrg, not to the forceOrgSetup of the onboarding index. Anything but
  // a boolean true counts as not asked for.
  validateSearch: ({ setupOrg }: RawSearch) => checked({ setupOrg: isOn(setupOrg) }),
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(
    () => import("@/client/home/onboarding/permissions/permissions-step"),
    "PermissionsStep",
  ),
});
