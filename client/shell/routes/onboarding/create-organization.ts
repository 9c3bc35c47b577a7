/*
 * Gives workspace creation an address that shows PlaceholderPage, which takes its title from the
 * placeholder text here. The route itself hides the sidebar but not the topbar.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { checked, isOn, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const createOrganizationRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/org/create",
  // False, 1 or the text "true" all come out as undefined.
  validateSearch: ({ forceOrgSetup }: RawSearch) => checked({ forceOrgSetup: isOn(forceOrgSetup) }),
  staticData: { placeholder: "Create your workspace", shouldHideSidebar: true },
  component: PlaceholderPage,
});
