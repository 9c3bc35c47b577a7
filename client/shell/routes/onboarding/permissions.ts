import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { checked, isOn, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const onboardingPermissionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/permissions",
  validateSearch: ({ setupOrg }: RawSearch) => checked({ setupOrg: isOn(setupOrg) }),
  staticData: { placeholder: "Permissions", shouldHideSidebar: true },
  component: PlaceholderPage,
});
