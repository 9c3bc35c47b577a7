/*
 * Shows a user's profile at an address that carries the user's id. Unlike the onboarding steps,
 * this route hides no part of the frame itself.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, isOn, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const personRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/users/$userId",
  // Leaves the page with true or undefined, never false.
  validateSearch: ({ agentRestrictions }: RawSearch) =>
    checked({ agentRestrictions: isOn(agentRestrictions) }),
  component: lazyPage(() => import("@/client/admin/people/profile/user-profile-page"), "UserProfilePage"),
});
